/*
 * Lets characters climb a ladder and leave it at the top. Ladder marks who is in reach and ends
 * the climb of one who goes out of it. LadderEnd, above the top, makes a climber jump off and
 * keeps CanClimbLadder false for those inside, whom m_Inside remembers so that they get it back.
 */
#include "game/levels/interactables/traversal/Ladder.h"

#include "engine/physics/Body.h"
#include "engine/scene/Classes.h"
#include "game/actors/Character.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"

COMPONENT(Ladder);
COMPONENT(LadderEnd);

namespace {

constexpr float LadderWidth = 0.06f;
constexpr float EndAboveTop = 0.5f;

/// None while it does something else.
ActionStateClimbing* ClimbOf(const Character& character) {
  if (character.CurActionState() != EActionState::climbing) return nullptr;
  return &character.State<ActionStateClimbing>(EActionState::climbing);
}

}

Ladder* Ladder::CreateLadderTemp(const InteractCreateData& data) {
  auto* ladder = Create<Ladder>(data);
  const PhyShap& shape = data.BaseObj.ObjPhy;
  ladder->Shape({LadderWidth, shape.height});
  Object& end = ladder->Self().Child("ClimpEnd");
  end.GetOrAdd<LadderEnd>();
  // For a height of 4 and no offset it sits 2 + 0.5 = 2.5 above the middle.
  end.Get<BoxCollider>().SetOffset(shape.Offset() + Vector2(0, shape.height / 2 + EndAboveTop));
  return ladder;
}

void Ladder::OnTriggerEnter(Collider& other) {
  UtilLog::Log("LadderEnter");
  if (Character* character = CharacterOf(&other)) EnterReach(*character, EInteractState::InLadder);
}

void Ladder::OnTriggerExit(const Ref<Collider>& other) {
  Character* character = CharacterOf(other.Get());
  if (!character) return;
  LeaveReach(*character, EInteractState::InLadder);
  if (auto* climb = ClimbOf(*character)) climb->ExitClimbing();
}

// --- its top

void LadderEnd::OnTriggerEnter(Collider& other) {
  auto* character = other.Self().TryGet<Character>();
  if (!character) return;
  if (auto* climb = ClimbOf(*character)) climb->ClimbingJump();
  character->CanClimbLadder = false;
  m_Inside.push_back(character);
}

void LadderEnd::OnTriggerStay(Collider& other) {
  const auto* character = other.Self().TryGet<Character>();
  ActionStateClimbing* climb = character ? ClimbOf(*character) : nullptr;
  // Someone who begins to climb inside the end causes no new enter event, so moving up is caught
  // here. On the way down she is left alone.
  if (climb && other.Self().Get<Body>().Velocity().y > 0) climb->ClimbingJump();
}

void LadderEnd::OnTriggerExit(const Ref<Collider>& other) {
  auto* character = other ? other->Self().TryGet<Character>() : nullptr;
  if (character) character->CanClimbLadder = true;
  // Entries whose character no longer exists go as well, even when the collider that left is gone
  // itself.
  std::erase_if(m_Inside, [&](const auto& inside) { return !inside || inside == character; });
}

void LadderEnd::OnDisable() {
  // Without this, whoever is inside when the end is switched off could be left unable to climb.
  for (const auto& character : std::exchange(m_Inside, {}))
    if (character) character->CanClimbLadder = true;
}
