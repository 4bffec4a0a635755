/*
 * Fills the page from the quests of the roots in progress and plays the script of an entry.
 * OpenMissonIdea builds the items, lights one and lets the list come in. RunQuestAction fades the
 * page out around a script and back in, with input off all the while, and leaves the page instead
 * when GoOnAfter finds nothing new.
 */
#include "engine/ui/Text.h"
#include "game/script/MissionScriptBaseData.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/Fades.h"

// The page without an idea: the log of the quests in progress. An entry plays its script and stays.

namespace {
constexpr Color MajorColor{230 / 255.0f, 140 / 255.0f, 40 / 255.0f, 1};
}

bool NewIdeaPage::OpenMissonIdea() {
  BeginPanel(EPanelType::MissionSelect);
  m_Idea = nullptr;
  const auto& missions = MissionMgr::Instance();
  SelectControl* major = nullptr;
  for (const RootMission* root : missions.GetRootMissionByState(EMissionState::nowDoing))
    for (const int id : root->QuestList) {
      // What passes here is sure to be in IdeaDic, so at() can't throw.
      if (!root->CheckIdeaShow(id)) continue;
      const auto& log = root->IdeaDic.at(id);
      // The log is keyed by the name of a state: a quest in progress shows what stands under
      // nowDoing and nothing else.
      const auto entries = log.find(ToText(missions.GetBaseMissionById(id)->State()));
      if (entries == log.end()) continue;
      for (const auto& entry : entries->second) {
        Object* item = BuildItem(fmt::format("{}_{}", id, entry.IdeaScript), entry.Name, FreePoint(), entry.AniType);
        if (!item) continue;
        item->Get<SelectControl>().CustomValue = entry.IdeaScript;
        if (!entry.isMajor) continue;
        item->Child("words").Get<Text>().SetColor(MajorColor);
        // The first major entry is the one to be lit, though each of them gets the colour.
        if (!major) major = &item->Get<SelectControl>();
      }
    }
  List().Reresh();
  if (List().Items().empty()) {
    PlayUIAudio(EUIAudioType::CursorError);
    UIManager::Instance().Close(UIPage::NewIdeaPage);
    return false;
  }
  List().SetActiveBySC(major);
  ActiveChoose();
  PlayUIAudio(EUIAudioType::UIPageSwitch);
  m_Coming = ShowList(0, this);
  return true;
}

Task NewIdeaPage::RunQuestAction(int scriptId, Ref<NewIdeaPage> page) {
  page->CheckInputListener(false);
  const auto* entry = BaseDataMananger::Instance().GetMissionScriptData(scriptId);
  if (!entry) Log::Error("there is no script {}", scriptId);
  // The Ref doesn't own the list. It turns empty when the list is gone, which ends the wait below.
  // Without a table entry an empty list is started, and the page goes through the same steps.
  const Ref<ScriptList> script = ScriptMgr::Instance().CreateScriptList(nullptr).get();
  if (entry) script->AddScriptList(entry->m_ScriptList);
  script->IsCutScene = entry && entry->m_IsCutScene;
  script->Start();
  co_await FadeEvent(*page, false, &page->Self(), fadeInTime, {});
  while (script) co_await NextFrame();
  if (!page->GoOnAfter(page->List().CurSelect())) co_return page->OnQuitEvent();
  co_await FadeEvent(*page, true, &page->Self(), fadeInTime, {});
  page->SetAlpha(1);
  page->CheckInputListener(true);
}
