/*
 * Holds an Idea for each entry of the table, updates those that are active, and ties the offered
 * one to her key and mark. Init builds them from the idea table, which has to be loaded by then.
 */
#include "game/story/ideas/IdeaMgr.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

SINGLETON(IdeaMgr);

bool IdeaMgr::Init() {
  for (const auto& [id, info] : BaseDataMananger::Instance().IdeaListData().m_IdeaData)
    m_IdeaList[id] = std::make_unique<Idea>(info);
  return true;
}

void IdeaMgr::Update() {
  for (const auto& [id, idea] : m_IdeaList)
    if (idea->State == Idea::EState::active) idea->DoUpdate();
}

Idea* IdeaMgr::GetIdea(int id) const {
  const auto* found = m_IdeaList.Find(id);
  if (!found) Log::Error("there is no idea {}", id);
  return found ? found->get() : nullptr;
}

void IdeaMgr::OpenIdea(int id) const {
  Idea* idea = GetIdea(id);
  if (!idea) return;
  // Clear sets the state back to original, so active has to come after it.
  idea->Clear();
  idea->State = Idea::EState::active;
  idea->SetCurDepth(0);
}

void IdeaMgr::SetIdeaState(int id, Idea::EState state) const {
  if (Idea* idea = GetIdea(id)) idea->SetState(state);
}

void IdeaMgr::Offer(int id) {
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->CurIdeaID = id;
  // No mark while an idea is open; NewIdeaPage::CloseInput renews the offer with the id kept in
  // the HUD.
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->ShowIdea(id > 0 && !NewIdeaPage::Shown());
}

void IdeaMgr::Clear() {
  for (const auto& [id, idea] : m_IdeaList) {
    idea->Clear();
    // Idea::Clear leaves Answered alone, since it outlasts an opening.
    idea->Answered.clear();
  }
  Offer(0);
}
