/*
 * Draws the picture of a key for the device in hand, on enabling and again in the late step once
 * the device differs from the one last drawn for. That step also hides the children while she
 * holds on to something. The object itself stays active, so it can show them again.
 */
#include "game/levels/interactables/looks/KeyPrompt.h"

#include "engine/scene/Classes.h"
#include "game/actors/MyPlayer.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

COMPONENT(KeyPrompt);

namespace {

using Device = CheckKeyboardInput::DeviesType;

constexpr float AboveHerFeet = 2.2f;

bool HoldsOn(EActionState state) {
  return state == EActionState::climbing || state == EActionState::climbingWall || state == EActionState::swing ||
         state == EActionState::drag;
}

}

const char* KeyPrompt::DeviceSuffix() {
  const Device device = CheckKeyboardInput::Instance().CurDeviesType();
  return device == Device::PC ? "" : device == Device::PS || device == Device::Other ? "_PS4" : "_Xbox";
}

void KeyPrompt::OnEnable() { ShowKey(); }

void KeyPrompt::ShowKey() {
  m_Device = CheckKeyboardInput::Instance().CurDeviesType();
  m_Key->m_Picture = AdjustOperateMgr::GetSpriteNameByKeyEvent({m_Action});
}

void KeyPrompt::OnLate() {
  if (m_Device != CheckKeyboardInput::Instance().CurDeviesType()) ShowKey();
  const MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine) return;
  for (Object* child : Self().Children()) ToolBox::SetActiveSafe(child, !HoldsOn(heroine->CurActionState()));
  // Only the height follows her: with her feet at 3 it hangs at 5.2.
  if (m_AtHerHead) Self().SetPosition({Self().Position().x, heroine->Postion().y + AboveHerFeet, 0});
}
