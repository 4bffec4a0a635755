/*
 * Keeps the state of one idea while it is played. The constructor sorts the option tree into
 * levels; SetCurDepth and FollowUps put whole levels into CurShowList, and the tag sets decide
 * what IsShow lets through. RunCheckScript plays a choice and CheckScriptListEnd unlocks what
 * waited for it, while DoUpdate runs the time limits.
 */
#include "game/story/ideas/Idea.h"

#include "engine/scene/Time.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/NewIdeaPage.h"

Idea::Idea(const IdeaData::SIdeaInfo& info)
    : ID(info.ID), BeHold(info.beHold), Reset(info.reset), SelectList(info.SelelctList) {
  // The levels point into SelectList, which is const and belongs to an idea that can't be copied,
  // so the pointers hold as long as the idea.
  for (const Option& option : SelectList) m_Levels[0].push_back(&option);
  for (int level = 1; level < Levels; ++level)
    for (const Option* parent : m_Levels[level - 1])
      for (const Option& option : parent->itemSelelctList) m_Levels[level].push_back(&option);
}

void Idea::SetState(EState state) {
  State = state;
  if (state == EState::original || (state == EState::finished && Reset)) Clear();
}

void Idea::Clear() {
  State = EState::original;
  CurShowList.Clear();
  for (auto* tags : {&SelectDeleteTag, &m_AllShowTag, &m_TimeIsUp}) tags->clear();
  m_allSelectTime.clear();
}

// --- what is on offer

void Idea::SetCurDepth(int depth) {
  if (depth < 0 || depth >= Levels) return;
  for (const Option* option : m_Levels[depth]) CurShowList[option->name] = option;
}

bool Idea::IsShow(const Option& option) const {
  return !SelectDeleteTag.contains(option.name) && (option.conditions.empty() || m_AllShowTag.contains(option.name));
}

const IdeaData::Options* Idea::FollowUps(const std::string& name) {
  for (int level = 0; level + 1 < Levels; ++level)
    for (const Option* option : m_Levels[level]) {
      if (option->name != name || option->itemSelelctList.empty()) continue;
      // The whole next level goes on offer, with the children of other options too; the caller
      // gets just this option's own.
      SetCurDepth(level + 1);
      return &option->itemSelelctList;
    }
  return nullptr;
}

// --- choosing

std::shared_ptr<ScriptList> Idea::RunCheckScript(const std::string& name) {
  const Option* chosen = nullptr;
  for (const auto& level : m_Levels)
    for (const Option* option : level)
      if (option->name == name) chosen = option;
  if (!chosen) return nullptr;
  if (!BeHold) SelectDeleteTag.insert(name);
  if (chosen->scriptID > 0) return ScriptMgr::Instance().RunScriptListById(chosen->scriptID);
  const auto list = ScriptMgr::Instance().CreateScriptList(nullptr);
  list->AddText(chosen->script);
  list->Start();
  // Text counts as played as soon as it has started; for an option with a scriptID the caller has
  // to say when.
  CheckScriptListEnd(name);
  return list;
}

/// Options with conditions are unlocked in their order, up to the first that is open already or still locked.
void Idea::CheckScriptListEnd(const std::string& name) {
  m_AllShowTag.insert(name);
  const auto met = [this](const std::string& condition) { return m_AllShowTag.contains(condition); };
  for (const auto& [key, option] : CurShowList) {
    if (option->conditions.empty()) continue;
    if (met(key) || !std::ranges::all_of(option->conditions, met)) return;
    // An unlocked option counts as met for those after it: where B needs A and C needs B, playing
    // A opens both.
    m_AllShowTag.insert(key);
    if (NewIdeaPage* page = NewIdeaPage::Showing(*this)) page->AddIdeaItemByCondition(*option);
  }
}

// --- time

void Idea::DoUpdate() {
  // What becomes of an option may end the idea, and empty the list.
  for (size_t i = 0; i < CurShowList.Size(); ++i) {
    // The option itself lies in SelectList, so it and its name outlast a cleared CurShowList.
    const Option& option = *CurShowList.begin()[std::ptrdiff_t(i)].second;
    const std::string& name = option.name;
    NewIdeaPage* page = NewIdeaPage::Showing(*this);
    if (!page || option.time <= 0 || !page->HasItem(name)) continue;
    if (SelectDeleteTag.contains(name) || m_TimeIsUp.contains(name)) continue;
    if ((m_allSelectTime[name] += Time::Delta()) < option.time) continue;
    if (!option.autoSelect) {
      SelectDeleteTag.insert(name);
      page->TimeEndRemoveChildByName(name);
    } else if (!page->IsChoosing()) {
      // Marked only now: while another choice runs, the option stays unmarked and is tried again
      // in the next update.
      m_TimeIsUp.insert(name);
      page->onAutoSelcetEvent(name);
    }
  }
}
