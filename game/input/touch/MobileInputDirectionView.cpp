/*
 * Turns a finger's place on a square pad into at most one held direction. Pressing and dragging
 * both measure the finger from the pad's middle, move the knob and call Hold, which tells the
 * callbacks of the old and the new direction; lifting, enabling and disabling let go.
 */
#include "game/input/touch/MobileInputDirectionView.h"

#include <glm/geometric.hpp>

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"

COMPONENT(MobileInputDirectionView);

void MobileInputDirectionView::RegisterDirection(Direction dir, Callback<bool> callback) {
  if (!m_InputEventDict.try_emplace(dir, std::move(callback)).second) Log::Error("重复注册：{}", ToText(dir));
}

void MobileInputDirectionView::OnDrag(const Pointer& pointer) {
  if (!IsOn()) return;
  const Vector2 offset(Self().ToLocal(Vector3(pointer.position, 0)));
  const float length = glm::length(offset), reach = m_InputSize / 2;
  // The knob stops at the reach, 119 for a pad of 238: a finger at (238, 0) puts it at (119, 0).
  if (m_ImgControl) m_ImgControl->SetLocalPosition(Vector3(length > reach ? offset * reach / length : offset, 0));
  if (length < m_IgnoreSize)
    Hold(Direction::None);
  else if (std::abs(offset.x) > std::abs(offset.y))
    Hold(offset.x > 0 ? Direction::Right : Direction::Left);
  else
    Hold(offset.y > 0 ? Direction::Up : Direction::Down);
}

void MobileInputDirectionView::EndDrag() {
  if (m_ImgControl) m_ImgControl->SetLocalPosition({0, 0, 0});
  Hold(Direction::None);
}

void MobileInputDirectionView::Hold(Direction dir) {
  const Direction held = std::exchange(m_CurDir, dir);
  if (held == dir) return;
  // The old direction hears false before the new one hears true; one without a callback is passed
  // over.
  for (const auto& [which, pressed] : {std::pair(held, false), {dir, true}})
    if (const auto found = m_InputEventDict.find(which); found != m_InputEventDict.end()) found->second(pressed);
}
