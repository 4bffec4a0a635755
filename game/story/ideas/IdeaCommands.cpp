#include "game/combat/Victory.h"
#include "game/script/ScriptLock.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/IdeaMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/ui/UIManager.h"

// What scripts do with ideas. She has none while an enemy is about, so these can be waited for.

namespace {

/// The player can't leave it; a script that is removed takes it along.
ScriptLock s_ForcedIdea([](bool on) {
  const NewIdeaPage* page = NewIdeaPage::Shown();
  if (!on && page && !page->IsCanCloseByInput) UIManager::Instance().Close(UIPage::NewIdeaPage);
});

/// openIdea(id): the player must choose.
bool OpenIdea(const ScriptCaller&, const ScriptParams& param) {
  if (AnEnemyIsLeft()) return false;
  const Idea* idea = IdeaMgr::Instance().GetIdea(param.Int(0));
  if (!idea || NewIdeaPage::Showing(*idea)) return true;
  if (auto* page = UIManager::Instance().Open<NewIdeaPage>(UIPage::NewIdeaPage, false)) {
    s_ForcedIdea.End();  // the one before has been answered, or makes way
    page->IsCanCloseByInput = false;
    s_ForcedIdea.Set(true);
    page->OpenIdea(idea->ID);
  }
  return true;
}

void CloseIdea(const ScriptParams&) {
  s_ForcedIdea.Set(false);
  UIManager::Instance().Close(UIPage::NewIdeaPage);
}

void SetIdeaState(const ScriptParams& param) {
  IdeaMgr::Instance().SetIdeaState(param.Int(0), ToolBox::GetEnumByValue<Idea::EState>(param.Text(1)));
}

/// wakeUPIdea(true,id): the player may open it with her key, until wakeUPIdea(false).
bool WakeUpIdea(const ScriptCaller&, const ScriptParams& param) {
  if (!param.Bool(0)) {
    IdeaMgr::Offer(0);
    return true;
  }
  if (AnEnemyIsLeft()) return false;
  const Idea* idea = IdeaMgr::Instance().GetIdea(param.Int(1));
  if (idea && idea->State != Idea::EState::finished) IdeaMgr::Offer(idea->ID);
  return true;
}

const bool ideaCommandsRegistered = ScriptMgr::Register({{"openIdea", OpenIdea},
                                                         {"closeIdea", Now<CloseIdea>},
                                                         {"setIdeaState", Now<SetIdeaState>},
                                                         {"wakeUPIdea", WakeUpIdea}});

}
