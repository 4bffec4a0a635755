/*
 * Shows the card of a one-step drill, takes either of its keys or its button as the sign to go on,
 * and watches for a partner who is gone. All three lead to one handler, and the button comes and
 * goes with the input listener.
 */
#include "game/story/guides/drills/DualBladeGuidePage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/story/guides/GameGuideMgr.h"

COMPONENT(DualBladeGuidePage);

void DualBladeGuidePage::RegisterEvents() {
  DrillPage::RegisterEvents();
  // its move begins with the one and ends with the other
  for (const Action key : {Action::Down, Action::Attack})
    AddKey(key, Trigger::Down, &DualBladeGuidePage::onOKPressedEvent);
  AddEvent(Child<Button>("nextButton").m_Clicked, &DualBladeGuidePage::onOKPressedEvent);
}

void DualBladeGuidePage::ViewPanel() {
  CheckInputListener(false);
  DrillPage::ViewPanel();
}

void DualBladeGuidePage::CheckInputListener(bool isActive) {
  Child("nextButton").SetActive(isActive);
  DrillPage::CheckInputListener(isActive);
}

void DualBladeGuidePage::WatchDrill() {
  // A partner who can't be found ends the drill: GameGuideDualBlade::CheckMassage acts on this
  // message.
  if (ActorObjectMgr::Instance().Find(Partner())) return;
  Log::Info("引导怪被打死了");
  GameGuideMgr::Instance().SendMessage(EGuideMsg::DBSkill_1_End);
}
