/*
 * A pillar that breaks after a number of hits. BeHit counts, ChangeState plays the crash, and
 * OnAnimationEnd either lets it stand again or leaves it broken. When one with an icon lies
 * broken, CheckGroup may bring down what it controls. Until then the heroine's nearness shows a
 * prompt with a ring, whose start depends on the same count of hits.
 */
#include "game/levels/interactables/BFZStickStageOne.h"

#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/scene/files/Template.h"
#include "engine/ui/Image.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/BehindMenu.h"
#include "game/levels/interactables/looks/ThingPrompt.h"
#include "game/monsters/AIController.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(BFZStickStageOne);

namespace {

constexpr float FullRingTime = 0.1f;    // it is seen full for so long
constexpr float InactiveDepth = 0.45f;  // behind the fight

/// Who has died or left hears nothing.
void Tell(const char* fighter, const char* event, Vector2 place) {
  const Object* object = Object::Find(fighter);
  const auto* who = object ? object->TryGet<Character>() : nullptr;
  if (who && who->IsReady()) who->AI()->sendEvent(event, place);
}

}

BFZStickStageOne* BFZStickStageOne::CreateBFZSceneStickTemp(const InteractCreateData& data) {
  auto* pillar = CreateWithBox<BFZStickStageOne>(
      data, {{EState::Orignal, "idle_0"}, {EState::BeHurt, "crashing_0"}, {EState::WaitForDie, "crashing_03"}});
  pillar->isShowIcon = data.BaseObj.ShowIcon;
  pillar->setActive(data.BaseObj.Active);
  return pillar;
}

void BFZStickStageOne::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  // A pillar that is already broken begins with its broken clip.
  Play(State == EState::WaitForDie ? "idle_04" : "idle_01", true);
  if (!isActive) Self().SetPosition({Vector2(Postion()), InactiveDepth});
}

void BFZStickStageOne::setActive(bool active) {
  isActive = active;
  RootBox().SetEnabled(active);
}

void BFZStickStageOne::DoDisable() {
  InteractiveItem::DoDisable();
  HideIcon();
}

// --- breaking

void BFZStickStageOne::BeHit(float damage) {
  if (!isActive) return;
  InteractiveItem::BeHit(damage);
  // With _MaxTimes at 3, hits 1 and 2 hurt it, hit 3 breaks it, and later ones change nothing. The
  // damage plays no part in the count.
  if (++_CurTimes <= _MaxTimes) ChangeState(_CurTimes == _MaxTimes ? EState::WaitForDie : EState::BeHurt);
}

void BFZStickStageOne::ChangeState(EState state) {
  State = state;
  if (state == EState::BeHurt) {
    Play(fmt::format("crashing_0{}", _CurTimes));
  } else if (state == EState::WaitForDie) {
    ++CurShowTimes;
    // As a trigger it no longer blocks the way while it falls; LieBroken switches the box off when
    // the clip has ended.
    RootBox().SetTrigger(true);
    Play(EState::WaitForDie);
    LetGo();
  } else if (state == EState::Die) {
    RecordUse();
    Hide();
  }
}

void BFZStickStageOne::OnAnimationEnd() {
  if (State == EState::BeHurt) {
    // After the first hit "crashing_01" is followed by "idle_02", which loops until the next.
    Play(fmt::format("idle_0{}", _CurTimes + 1), true);
    ChangeState(EState::Orignal);
  } else if (State == EState::WaitForDie) {
    Record(EState::WaitForDie);
    // Must come before LieBroken, which clears isShowIcon and so would change the event.
    Tell(StoneDropperName, isShowIcon ? "FallStone2" : "FallStone1", Postion());
    LieBroken();
  }
}

// Coming back broken, it skips the crash, the record and the falling stone, but its group is still
// checked.
void BFZStickStageOne::SetState(EState state) {
  RestoreOrHide(state);
  if (state == EState::WaitForDie) LieBroken();
}

void BFZStickStageOne::LieBroken() {
  RootBox().SetEnabled(false);
  Play("idle_04", true);
  // Cleared as it is read, so the group is checked once, and OnTriggerEnter ignores the pillar
  // from then on.
  if (std::exchange(isShowIcon, false)) CheckGroup();
}

void BFZStickStageOne::CheckGroup() const {
  for (const SRelateItemData& related : BaseData.RealtedObj.RelatedID) {
    // One related pillar that is missing or still whole ends the check. With no related ones it
    // goes straight on.
    const InteractiveItem* other = Find(related.ID);
    if (!other || (other->State != EState::WaitForDie && other->State != EState::Die)) return;
  }
  for (const SRelateItemData& controlled : BaseData.RealtedObj.ControlID) {
    InteractiveItem* held = Find(controlled.ID);
    if (!held) continue;
    held->ChangeState(EState::Die);
    Tell(LionName, "ChangeStage2", Postion());
  }
}

// --- in her reach

void BFZStickStageOne::OnTriggerEnter(Collider& other) {
  if (!isActive || !isShowIcon || IsBroken()) return;
  if (Character* heroine = HeroineOf(&other); heroine && EnterReach(*heroine, EInteractState::InStick)) ShowIcon();
}

void BFZStickStageOne::OnTriggerExit(const Ref<Collider>& other) {
  Character* heroine = HeroineOf(other.Get());
  if (!heroine || !isActive || !isShowIcon) return;
  if (IsInReach(*heroine, EInteractState::InStick)) LeaveReach(*heroine, EInteractState::InStick);
  HideIcon();
}

// She may still be at the pillar when it breaks, so her action and her reach are ended here
// without waiting for her to walk away.
void BFZStickStageOne::LetGo() {
  MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine || !IsInReach(*heroine, EInteractState::InStick)) return;
  if (heroine->CurActionState() == EActionState::playerInteract) heroine->InteractionOperateOver();
  LeaveReach(*heroine, EInteractState::InStick);
  HideIcon();
}

void BFZStickStageOne::ShowIcon() {
  const std::string device = ThingPrompt::DeviceSuffix();
  const auto icon = Assets::Load<Template>("UI/Page/ControllIcon/destory" + device);
  if (!icon) return Log::Error("there is no icon for pulling a pillar down");
  // Removes an earlier prompt. It also clears m_HoldIcon, so it has to come before the ring is
  // fetched.
  HideIcon();
  m_OperateIcon = icon->Instantiate(&Self());
  m_OperateIcon->SetLocalPosition({0, BaseData.BaseObj.ObjPhy.height, 0});
  m_IconPosT = &m_OperateIcon->Child("icon");

  auto& pages = UIManager::Instance();
  m_HoldIcon = pages.GetIconHold();
  if (!m_HoldIcon) return;
  m_HoldIcon->Self().SetScale(m_IconPosT->Scale());
  m_HoldIcon->SetFillAmount(0);
  // On "_PS4" a picture that is already there is kept; without one it gets "winCD", like other
  // devices except "_Xbox".
  if (device != "_PS4" || !m_HoldIcon->GetPicture())
    m_HoldIcon->SetPicture(pages.UIKeySpriteArrayCash()->GetByName(device == "_Xbox" ? "RightBumperCD_Xbox" : "winCD"));
}

void BFZStickStageOne::HideIcon() {
  // Comes first, because FillRing uses m_HoldIcon untested and must be stopped before that is
  // null.
  StopHoldAni();
  m_HoldIcon = nullptr;
  if (m_OperateIcon) m_OperateIcon->Destroy();
}

// --- the ring

void BFZStickStageOne::DoUpdate() {
  InteractiveItem::DoUpdate();
  if (!m_IconPosT || !m_HoldIcon || !Camera::Main()) return;
  Object& ring = m_HoldIcon->Self();
  const Vector2 view = Camera::Main()->WorldToView(m_IconPosT->Position());
  // From the view to the parent's middle: a view of 0.75, 0.5 in a parent of 1920 by 1080 gives
  // 480, 0.
  ring.SetLocalPosition({(view - 0.5f) * ring.Parent()->Size(), 0});
}

void BFZStickStageOne::ShowHoldAni() {
  StopTasks();
  if (!m_HoldIcon) return;
  // After 1 of 3 hits the ring starts at a third, and two thirds of the hold time remain.
  const float done = float(_CurTimes) / _MaxTimes;
  m_HoldIcon->SetFillAmount(done);
  FillRing(m_HoldTime * (1 - done));
}

Task BFZStickStageOne::FillRing(float seconds) {
  // Fixed by the length of the present frame: 1 second at 0.03 makes 34 steps. When time stands
  // still there are none, which avoids dividing by zero.
  const int steps = Time::Delta() > 0 ? int(std::ceil(seconds / Time::Delta())) : 0;
  for (int step = 0; step < steps; ++step) {
    m_HoldIcon->SetFillAmount(m_HoldIcon->FillAmount() + 1 / float(steps));
    // Waits at least one frame, and longer while a menu is open, so the ring pauses with it.
    do co_await NextFrame();
    while (BehindMenu());
  }
  co_await Seconds(FullRingTime);
  m_HoldIcon->SetFillAmount(0);
}

void BFZStickStageOne::StopHoldAni() {
  // The task goes first, or it would fill the emptied ring again.
  StopTasks();
  if (m_HoldIcon) m_HoldIcon->SetFillAmount(0);
}
