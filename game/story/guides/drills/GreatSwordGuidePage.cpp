/*
 * Takes any key as the sign to go on while its listener is active, and reports a step as over when
 * the partner has been missing for a while.
 */
#include "game/story/guides/drills/GreatSwordGuidePage.h"

#include "engine/input/Input.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/story/guides/GameGuideMgr.h"

COMPONENT(GreatSwordGuidePage);

static constexpr float LongestAlone = 1;

void GreatSwordGuidePage::DoUpdate() {
  DrillPage::DoUpdate();
  if (m_InputListener->LActive() && Input::AnyWentDown()) onOKPressedEvent();
}

/// A partner who has fallen some other way has nothing left to break.
void GreatSwordGuidePage::WatchDrill() {
  const bool first = m_state == ESubState::page1;
  // Frames of 0.4 s without a partner add up to 1.2 in the third, which sends the message.
  m_AloneTime = ActorObjectMgr::Instance().Find(Partner()) ? 0 : m_AloneTime + Time::Delta();
  if (m_AloneTime < LongestAlone) return;
  m_AloneTime = 0;
  GameGuideMgr::Instance().SendMessage(first ? EGuideMsg::GSSkill_1_End : EGuideMsg::GSSkill_2_End);
}

void GreatSwordGuidePage::HidePage() {
  // Lifts the pause from GameGuideGreatSword::CheckMassage, which names this page as its owner.
  EnemyMgr::Instance().ResumeAI(Owner(this));
  DrillPage::HidePage();
}
