/*
 * Decides in each late step whether a prompt shows and where it hangs. The place is worked out
 * afresh each time: from the home kept at the start, to clear of the heroine or of enemies, then
 * through StaysInView. Last, the spot of the touch controls is laid over the key, so PlaceSpot has
 * to come after all that moves the prompt. Without a heroine the whole step is left out.
 */
#include "game/levels/interactables/looks/ThingPrompt.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/combat/Victory.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/touch/MobileInputView.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/ui/UIManager.h"
#include "game/ui/prompts/KeyPrompt.h"
#include "game/ui/screen/Sights.h"
#include "game/ui/screen/StaysInView.h"

COMPONENT(ThingPrompt);

namespace {

constexpr float AboveHerFeet = 2.2f;
constexpr float OverHead = 0.6f;  // an enemy's
constexpr Vector2 PromptSize{0.8f, 0.8f};
constexpr Vector2 Room{1.6f, 1.2f};  // beside her and below her feet, that it needs to cover nothing of her

bool HoldsOn(EActionState state) {
  return state == EActionState::climbing || state == EActionState::climbingWall || state == EActionState::swing ||
         state == EActionState::drag;
}

}

const char* ThingPrompt::DeviceSuffix() {
  using Device = CheckKeyboardInput::DeviesType;
  const Device device = CheckKeyboardInput::Instance().CurDeviesType();
  // Other shares the suffix of PS; whatever isn't named here gets that of Xbox.
  return device == Device::PC ? "" : device == Device::PS || device == Device::Other ? "_PS4" : "_Xbox";
}

void ThingPrompt::TellTouchControls(bool shows) {
  if (auto* page = UIManager::Instance().GetUIPage<MobileInputView>(UIPage::MobileInputView))
    page->SetBtnHActive(shows);
}

void ThingPrompt::OnDisable() {
  TellTouchControls(false);
  if (m_Spot) m_Spot->Destroy();
}

void ThingPrompt::OnLate() {
  const MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine) return;
  const bool shows = !heroine->IsLock() && !HoldsOn(heroine->CurActionState()) &&
                     (!SheHasToFight() || (m_HelpsInFights && !GivesWayToEnemies()));
  for (Object* child : Self().Children()) ToolBox::SetActiveSafe(child, shows);
  if (Self().WorldScale().x < 0) Self().SetScale(Self().Scale() * Vector3(-1, 1, 1));  // who carries it has turned
  // StandClear starts from where the prompt is now. Without this reset, the lift of the last step
  // would count as its home, and it wouldn't come down again.
  Self().SetLocalPosition(m_Home);
  StandClear();
  Self().SetPosition(StaysInView::PlaceFor(Self()));
  PlaceSpot(shows);
}

bool ThingPrompt::GivesWayToEnemies() const {
  // The place is the middle of the lower edge: at (3, 2), the box held against the stars goes from
  // 2.6 to 3.4 across and from 2 to 2.8 upwards.
  const Vector2 place(Self().Position()), middle = place + Vector2(0, PromptSize.y / 2);
  return Sights::Within({middle - PromptSize / 2.0f, middle + PromptSize / 2.0f}, Sight::Star) ||
         (!m_OverEnemies && !Physics::Box(place, PromptSize, Layers::Mask({"Monster"})).empty());
}

void ThingPrompt::StandClear() {
  if (m_OverEnemies) {
    Vector3 place = Self().Position();
    // The highest head within 1.6 to either side decides: with heads at 2 and 3 and the prompt at
    // 1, it goes to 3.6.
    for (const auto& enemy : EnemyMgr::Instance().Enemies())
      if (const Object* head = enemy.monster ? enemy.monster->Head() : nullptr;
          head && std::abs(head->Position().x - place.x) < Room.x)
        place.y = std::max(place.y, head->Position().y + OverHead);
    return Self().SetPosition(place);
  }
  const Vector2 feet(MyPlayer::Instance()->Postion());
  if (m_AtHerHead) return Self().SetPosition({Self().Position().x, feet.y + AboveHerFeet, 0});
  if (MyPlayer::Instance()->ActionPhysicsEx()->_IsGrounded) m_OverHer = feet.y + AboveHerFeet;
  const Vector3 home = Self().Position();
  // With her feet on the ground at 1, a home up to 1.6 beside her and between -0.2 and 3.2 is
  // lifted to 3.2. Until she has stood once there is no such height, and the prompt stays at home.
  if (!m_OverHer || home.y > *m_OverHer || home.y < feet.y - Room.y || std::abs(home.x - feet.x) > Room.x) return;
  Self().SetPosition({home.x, *m_OverHer, home.z});
}

void ThingPrompt::PlaceSpot(bool shows) {
  const Camera* camera = Camera::Main();
  // Sought among the inactive too, for OnLate may just have hidden the children.
  const auto* key = Self().TryGetBelow<KeyPrompt>(Object::Inactive::Included);
  auto* controls = UIManager::Instance().GetUIPage<MobileInputView>(UIPage::MobileInputView);
  if (!camera || !key || !controls) return;
  if (!m_Spot) m_Spot = controls->AddSpot(key->Action());
  if (!m_Spot) return;
  m_Spot->SetActive(shows);
  // The view is scaled to the window: (0.5, 0.25) in one of 1920 by 1080 becomes (960, 270).
  m_Spot->SetPosition(Vector3(camera->WorldToView(key->Self().Position()) * Window::Size(), 0));
}
