#pragma once
#include "game/ui/widgets/TweenAnimation.h"

/// Tweens that are played together.
class AnimationTool : public Component {
 public:
  void PlayAni();
  /// Destroys them all.
  void ClearAni();
  /// The tween of this number; for a number beyond them, a new one on this object.
  TweenAnimation& GetTweenAni(int count);

  void Fields(auto& f) { f("m_TweenList", m_TweenList); }

 private:
  std::vector<Ref<TweenAnimation>> m_TweenList;
};
