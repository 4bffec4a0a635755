#include "game/levels/interactables/looks/ThingPrompt.h"

#include "engine/scene/Classes.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/touch/MobileInputView.h"
#include "game/ui/UIManager.h"

COMPONENT(ThingPrompt);

namespace {

constexpr float AboveHerFeet = 2.2f;

bool HoldsOn(EActionState state) {
  return state == EActionState::climbing || state == EActionState::climbingWall || state == EActionState::swing ||
         state == EActionState::drag;
}

}

const char* ThingPrompt::DeviceSuffix() {
  using Device = CheckKeyboardInput::DeviesType;
  const Device device = CheckKeyboardInput::Instance().CurDeviesType();
  return device == Device::PC ? "" : device == Device::PS || device == Device::Other ? "_PS4" : "_Xbox";
}

void ThingPrompt::TellTouchControls(bool shows) {
  if (auto* page = UIManager::Instance().GetUIPage<MobileInputView>(UIPage::MobileInputView))
    page->SetBtnHActive(shows);
}

void ThingPrompt::OnLate() {
  const MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine) return;
  for (Object* child : Self().Children()) ToolBox::SetActiveSafe(child, !HoldsOn(heroine->CurActionState()));
  if (Self().WorldScale().x < 0) Self().SetScale(Self().Scale() * Vector3(-1, 1, 1));  // who carries it has turned
  if (m_AtHerHead) Self().SetPosition({Self().Position().x, heroine->Postion().y + AboveHerFeet, 0});
}
