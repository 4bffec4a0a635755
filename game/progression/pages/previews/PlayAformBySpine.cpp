/*
 * Performs a move in a loop with a copy of the heroine, driven by the events of her own animation.
 * Play makes the copy if needed and starts PlayForms, which waits until WaitForCopy has set
 * m_MCSpine, plays one form and ends. The animation's events come back to RecSpineMsg, which
 * starts PlayForms again for the next form. m_AniIndex carries the place in the sequence from one
 * run to the next. She can vanish during any wait, so m_Player is tested again after it.
 */
#include "game/progression/pages/previews/PlayAformBySpine.h"

#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

constexpr float SettleTime = 1;   // of a new copy, and before a move is first shown
constexpr float StepTime = 0.2f;  // after she is put somewhere, and into a jump
constexpr float RestTime = 3;     // between two showings

/// What would reach the real game: hits, the pad and the camera.
constexpr std::string_view LeftOut[] = {"atk_frame",   "atk_S",      "joystickShake", "CameraLock",
                                        "CameraShake", "cameraLock", "cameraShake"};

const PlayerAttackFormsData::AttackFormsData* FormOf(int id) {
  return BaseDataMananger::Instance().PlayerAFD().GetAttackFormsData(id);
}

}

PlayAformBySpine::PlayAformBySpine(const Object& page) : m_Stage("UI/MCShow", page.Child("infoPanel")) {
  m_Stage.Root().Add<DontDestroyOnLoadMono>();
  m_Stage.Show(false);
}

PlayAformBySpine::~PlayAformBySpine() {
  // The tasks use the copy, so they stop before it is destroyed. The stage follows as a member,
  // after this body.
  m_WaitTask.Stop();
  m_PlaySpineIE.Stop();
  if (m_Player) ActorObjectMgr::Instance().Destroy(m_Player->ActorParm().ID);
}

void PlayAformBySpine::Play(const PlayerAttackFormsData::AttackUIData& data) {
  m_AniIndex = 0;
  m_CurUIData = data;
  m_Stage.Show(true);
  if (!m_bIsInit && !m_Player) CreateCopy();
  m_bNeedRecoverPos = true;
  if (!m_Player) return;
  m_Player->Self().SetActive(true);
  // Drops the landing that the former move may have left waiting; it would break into the new one.
  m_Player->ShowTouchGround = {};
  RunPlayTask(true);
}

void PlayAformBySpine::Close() {
  // Stopped first, so that no further form can replace the idle clip.
  m_PlaySpineIE.Stop();
  if (m_MCSpine) m_MCSpine->Play("idle", true);  // or the rest of this move would open the next showing
  m_Stage.Show(false);
  if (m_Player) m_Player->Self().SetActive(false);
}

void PlayAformBySpine::Check() {
  // While the copy lives nothing changes. Once it is gone, clearing the flag lets Play make
  // another.
  if (!m_Player) m_bIsInit = false;
}

// --- the copy

void PlayAformBySpine::CreateCopy() {
  MyPlayer::CreateMySelfForUI(m_Stage.BornPoint(), {this, [this](MyPlayer* copy) {
                                                      m_Player = copy;
                                                      // As a child of the stage she is hidden and
                                                      // destroyed with it; keeping the world position
                                                      // leaves her where she was born.
                                                      copy->Self().SetParent(&m_Stage.Root(), Object::Keep::World);
                                                      m_WaitTask.Stop();
                                                      m_WaitTask = WaitForCopy();
                                                    }});
}

Task PlayAformBySpine::WaitForCopy() {
  while (m_Player && !m_Player->IsReady()) co_await NextFrame();
  co_await Seconds(SettleTime);
  if (!m_Player) co_return;
  // From here to the end nothing waits, so PlayForms, which looks for m_MCSpine frame by frame,
  // finds it fully set up.
  m_MCSpine = m_Player->Self().Add<SpineAnimation>();
  m_MCSpine->SetSkeleton(m_Player->Animation()->Skeleton());
  m_MCSpine->Init(SpineAnimation::Listener(this, &PlayAformBySpine::RecSpineMsg));
  Stage::PutInSight(m_Player->Self().Child("MC"));
  m_bIsInit = true;
  m_Player->Animation()->SetForUI();
}

void PlayAformBySpine::PutAtStart() const {
  m_Player->SetPostion(m_Stage.BornPoint() + Vector3(m_CurUIData.XOffset, 0, 0));
}

// --- the move

void PlayAformBySpine::RunPlayTask(bool wait) {
  // At most one run may be under way, or two would advance m_AniIndex together.
  m_PlaySpineIE.Stop();
  m_PlaySpineIE = PlayForms(wait);
}

Task PlayAformBySpine::PlayForms(bool wait) {
  if (wait) co_await Seconds(SettleTime);
  while (m_Player && !m_MCSpine) co_await NextFrame();
  // The exchange clears the flag as it reads it, so this happens once for each Play and not for
  // each form.
  if (m_Player && std::exchange(m_bNeedRecoverPos, false)) {
    m_Player->ActionPhysicsEx()->EnableGravity(true);  // each time she is switched on, she begins without it
    m_Player->ActionPhysicsEx()->StopMove();
    PutAtStart();
    co_await Seconds(StepTime);
  }
  const std::vector<int>& forms = m_CurUIData.FormsID;
  // With two forms, the index goes from 0 to 1 to 2; at 2 she rests and starts again at 0. An
  // empty list also gets here, and ends below for want of a form.
  if (m_AniIndex >= forms.size()) {
    m_AniIndex = 0;
    co_await Seconds(RestTime);
  }
  const auto* form = forms.empty() ? nullptr : FormOf(forms[m_AniIndex]);
  if (!form || !m_Player) co_return;

  if (m_AniIndex == 0) PutAtStart();
  // A move that begins in the air needs her off the ground before its clip starts.
  if (m_AniIndex == 0 && form->mState == PlayerAttackFormsData::State::jump) {
    m_Player->Jump();
    co_await Seconds(StepTime);
    if (!m_Player) co_return;
  }
  PlayForm(form->ID);
  // Already points to the next form when the event that asks for it arrives.
  ++m_AniIndex;
  if (form->GroundID < 1) co_return;
  m_Player->ChangeTouchType(Character::TouchType::Show);
  // The callback holds the id of the landing form and removes itself once that form has been
  // played, so that it plays for one landing.
  m_Player->ShowTouchGround = {this, [this, landing = form->GroundID] {
                                 if (PlayForm(landing)) m_Player->ShowTouchGround = {};
                               }};
}

bool PlayAformBySpine::PlayForm(int id) {
  // Null for an unknown id, after which the end of a clip leads to nothing more.
  m_CurAttackData = FormOf(id);
  if (m_CurAttackData) m_MCSpine->Play(m_CurAttackData->AniName, m_CurAttackData->Loop);
  return m_CurAttackData;
}

void PlayAformBySpine::RecSpineMsg(const std::string&, const SpineEvent& event) {
  // Cuts the text at the bracket: "CameraShake(1)" gives "CameraShake", which LeftOut holds.
  // Without a bracket the whole text is the command.
  const std::string command = event.text.substr(0, event.text.find('('));
  if (event.name == "AnimEnd") {
    // A form can name another to follow when its clip ends; 0 or less means none.
    if (m_CurAttackData && m_CurAttackData->EndID > 0) PlayForm(m_CurAttackData->EndID);
  } else if (event.name == "ATKChange" || event.text.ends_with("'atkChange')")) {
    // The move is already running, so the settling time of a first showing is skipped.
    RunPlayTask(false);
  } else if (event.name != "PlayAudio" && !command.empty() && std::ranges::count(LeftOut, command) == 0) {
    ScriptMgr::Instance().RunScript(event.text, m_Player.Get());
  }
}
