/*
 * Decides which verb a key stands for. The methods for left and right share KeepDirection and
 * ReleaseDirection, while those for up, down and interaction first ask ItemInReach what is near
 * and then whether the character stands on the ground. The verbs may be refused by the action
 * state, so code that depends on one looks at CurActionState afterwards. What a held key began,
 * such as dragging, climbing or pulling, is ended by the matching method for its release.
 */
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/actions/ActionStatePlayerInteract.h"
#include "game/actors/states/climbing/ActionStateClimbingWall.h"
#include "game/levels/interactables/BFZStickStageOne.h"
#include "game/levels/interactables/traversal/Ladder.h"
#include "game/ui/pages/ShowTipsPage.h"

// What held, pressed and released keys mean, by what the character is doing and by what it has in reach.

namespace {

constexpr float SwingHeight = 0.5f;  // a swing point must be this much above the hand that reaches for it
constexpr float ReasonTime = 2;

bool HoldsBlades() { return WeaponMgr::Instance().CurWeapon() == WeaponType::DualBlade; }

/// The dead reach nothing.
InteractiveItem* ItemInReach(const Character& character, EInteractState kind) {
  if (character.ActionStateSystem().IsDying()) return nullptr;
  return dynamic_cast<InteractiveItem*>(character.InReach(kind));
}

/// Who stands right beside a ladder, or beside its upper end, steps up to it; false when there is none.
bool StepToLadder(const Character& character, bool up) {
  constexpr Vector2 Beside{1.8f, 1};
  constexpr float Speed = 5;
  if (character.CurActionState() != EActionState::stand) return false;
  const Vector2 feet(character.Postion());
  // The box lies one unit above or below the feet, so the upper end of a ladder is found from the
  // floor it leads to. The first ladder found is taken.
  for (const Collider* thing : Physics::Box(feet + Vector2(0, up ? Beside.y : -Beside.y), Beside))
    if (const auto* ladder = thing->Self().TryGet<Ladder>()) {
      const float way = ladder->Postion().x - feet.x;
      character.ActionPhysicsEx()->CanMoveJumpDown = !up;  // until she has hold of it, or doesn't want to
      // The time follows from the distance, so the pace stays the same: 0.9 to go takes 0.18 s.
      character.ActionPhysicsEx()->Move(way, std::abs(way) / Speed);
      return true;
    }
  return false;
}

/// At a pillar she pulls for as long as the key is held, whenever that began; false when there is none.
bool PullStick(Character& character) {
  auto* stick = dynamic_cast<BFZStickStageOne*>(ItemInReach(character, EInteractState::InStick));
  if (!stick || !character.ActionPhysicsEx()->_IsGrounded) return false;
  // Already pulling: the held key is used up, but the pull doesn't begin anew.
  if (character.CurActionState() == EActionState::playerInteract) return true;
  character.PlayerInteract(EStickInteract::chaizhuzi);
  if (character.CurActionState() == EActionState::playerInteract) stick->ShowHoldAni();
  // True even when the state refused, so that the key isn't tried on other things while she is at
  // a pillar.
  return true;
}

void KeepDirection(Character& character, bool right) {
  const EActionState state = character.CurActionState();
  if (auto* box = ItemInReach(character, EInteractState::InBox); box && state == EActionState::drag) {
    box->DragDir(right);
    character.DragingDir(right);
  } else if (state == EActionState::swing) {
    character.SwingDir(right);
  } else {
    character.Run(right);
  }
}

void ReleaseDirection(Character& character, bool right) {
  // The box is stopped whatever the state is, as she may have left the drag before the key was
  // released.
  if (auto* box = ItemInReach(character, EInteractState::InBox)) box->DragStop();
  switch (character.CurActionState()) {
    case EActionState::drag:
      return character.DragStop();
    case EActionState::swing:
      character._behaviorData.MoveSpeed = 0;
      return character.SwingDir(right);
    default:
      return character.MoveOver();
  }
}

}

void Character::LeftKeeping() { KeepDirection(*this, false); }
void Character::RightKeeping() { KeepDirection(*this, true); }

void Character::LeftOver() { ReleaseDirection(*this, false); }
void Character::RightOver() { ReleaseDirection(*this, true); }

void Character::UpKeeping() {
  if (IdeaOpen) return;
  if (ItemInReach(*this, EInteractState::InLadder))
    Climbing(true);
  else
    StepToLadder(*this, true);
}
void Character::UpOver() {
  if (!IdeaOpen && ItemInReach(*this, EInteractState::InLadder)) ClimbingStop();
}

void Character::DownKeeping() {
  if (IdeaOpen) return;
  // On the ground a ladder in reach doesn't count for going down; there she looks for one below
  // her and otherwise sits.
  if (ItemInReach(*this, EInteractState::InLadder) && !m_ActionPhysicsEx->_IsGrounded)
    Climbing(false);
  else if (!StepToLadder(*this, false))
    Sit(true);
}
void Character::DownOver() {
  // Takes back what StepToLadder allowed. It stands before the check of IdeaOpen, so that a choice
  // on the screen can't leave it switched on.
  if (CurActionState() == EActionState::stand) m_ActionPhysicsEx->CanMoveJumpDown = false;
  if (IdeaOpen) return;
  if (ItemInReach(*this, EInteractState::InLadder) && !m_ActionPhysicsEx->_IsGrounded)
    ClimbingStop();
  else
    Sit(false);
}

void Character::InteractionOperate() {
  // A copy, since a handler may change the list, and that would invalidate the loop over it.
  const auto triggers = _triggerList;
  for (const auto& trigger : triggers)
    if (auto* item = dynamic_cast<InteractiveItem*>(trigger.Get())) item->OnKeyEvent();

  // The order is the priority: pillar, package, wall, ring, and reaching out when none of them
  // took the key.
  if (PullStick(*this) || HoldOn()) return;
  if (ItemInReach(*this, EInteractState::InClimbWall) && !HoldsBlades())
    ShowTipsPage::Tell("WallWantsBlades", ReasonTime, HoldsBlades);
  else
    ReachOut();
}

bool Character::HoldOn() {
  if (auto* package = ItemInReach(*this, EInteractState::PackageBox)) {
    package->OnKeyEvent();
    return true;
  }
  // Without the blades a wall is passed over, and a ring in reach still gets its chance.
  if (auto* wall = ItemInReach(*this, EInteractState::InClimbWall); wall && HoldsBlades()) {
    // The state has to know its wall before the verb enters it.
    State<ActionStateClimbingWall>(EActionState::climbingWall).ClimbWall = wall;
    ClimbingWall();
    return CurActionState() == EActionState::climbingWall;
  }
  const auto* ring = ItemInReach(*this, EInteractState::InSwing);
  // Rings are for the air, and strictly higher than the limit: at a height of 2, one at 2.5 is
  // still too low.
  if (!ring || m_ActionPhysicsEx->_IsGrounded || ring->Postion().y <= Postion().y + SwingHeight) return false;
  Swing();
  return CurActionState() == EActionState::swing;
}

void Character::InteractionKeeping() {
  if (PullStick(*this)) return;
  // A box on the ground takes the key, so an echo in reach isn't asked then.
  if (auto* box = ItemInReach(*this, EInteractState::InBox); box && m_ActionPhysicsEx->_IsGrounded) {
    MyPlayer::Instance()->SetActorFace(Postion().x < box->Postion().x);
    return Drag();
  }
  if (auto* echo = ItemInReach(*this, EInteractState::InEcho)) echo->OnKeyEvent();
}

void Character::InteractionOperateOver() {
  if (CurActionState() == EActionState::drag) {
    if (auto* box = ItemInReach(*this, EInteractState::InBox)) box->DragStop();
    _actionStateSystem->ChangeState(EActionState::stand);
  } else if (CurActionState() == EActionState::playerInteract) {
    if (auto* stick = dynamic_cast<BFZStickStageOne*>(ItemInReach(*this, EInteractState::InStick)))
      stick->StopHoldAni();
    // The pull is moved to its own end phase, whereas a drag goes straight to standing.
    State<ActionStatePlayerInteract>(EActionState::playerInteract).ChangeState(ActionStatePlayerInteract::EState::end);
  }
}

void Character::Block() { _actionStateSystem->ChangeState(EActionState::playerBlock); }
