/*
 * Turns the fingers on a screen button into one press and one release of its action. Pointer
 * events go to Touch, which keeps the set of fingers; Send is called when the first arrives and
 * when the last leaves, and Release empties the set early.
 */
#include "game/input/touch/TouchKey.h"

#include "engine/scene/Classes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "game/core/Util.h"
#include "game/input/CheckKeyboardInput.h"

COMPONENT(TouchKey);

namespace {
constexpr float DipDepth = 0.2f, DipTime = 0.08f;
}

void TouchKey::Init(InputMapData::EEventFunctionType action, Hold hold, bool dips) {
  m_Action = action;
  m_Hold = hold;
  m_Dips = dips;
  // Each dip starts from this scale, so Init has to run while the button has its normal size.
  m_BornScale = Self().Scale();
}

void TouchKey::Touch(Hold hold, const Pointer& pointer, bool down) {
  if (hold != m_Hold || pointer.number == 0) return;
  if (!down) {
    // A finger that was never let in, say because the button was off, erases nothing and sends
    // nothing.
    if (m_Fingers.erase(pointer.number) && m_Fingers.empty()) Send(false);
    return;
  }
  if (!IsOn() || !m_Fingers.insert(pointer.number).second || m_Fingers.size() > 1) return;
  if (m_Dips) Dip();
  Send(true);
}

void TouchKey::Send(bool down) const {
  ToolBox::SetActiveSafe(Self().TryChild("Light"), down);
  auto& input = CheckKeyboardInput::Instance();
  down ? input.MobileKeyDownTrigger(m_Action) : input.MobileKeyUpTrigger(m_Action);
}

void TouchKey::Release() {
  // The set is emptied before sending, so a call that leads back here sends no second release.
  if (!std::exchange(m_Fingers, {}).empty()) Send(false);
}

/// One that is greyed out doesn't.
void TouchKey::Dip() {
  if (const Object* icon = Self().TryChild("keyIcon"); icon && icon->Get<Image>().Color() != Color()) return;
  // A quick second tap would otherwise start from a half-shrunk button.
  Tween::StopAll(&Self());
  Self().SetScale(m_BornScale);
  Tween().Scale(&Self(), m_BornScale - DipDepth, DipTime).BackAndForth(2);
}
