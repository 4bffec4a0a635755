#pragma once
#include "game/ui/widgets/TweenAnimation.h"

/// The key that bobs beside words once the player may go on.
class GoOnMarker {
 public:
  GoOnMarker() = default;
  explicit GoOnMarker(const Object& marker) : m_StateTween(&marker.Get<TweenAnimation>()) {}

  float Width() const { return m_StateTween->Self().Size().x; }
  /// One that shows already bobs on.
  void Show(bool shown) const {
    if (m_StateTween->Self().Active() == shown) return;
    m_StateTween->Self().SetActive(shown);
    m_StateTween->Stop();
    if (shown) m_StateTween->Play(true);
  }

 private:
  Ref<TweenAnimation> m_StateTween;
};
