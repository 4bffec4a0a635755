/*
 * Keeps a numbered list of tweens on one object, to be started or destroyed together.
 */
#include "game/ui/widgets/AnimationTool.h"

#include "engine/scene/Classes.h"

COMPONENT(AnimationTool);

void AnimationTool::PlayAni() {
  for (const auto& tween : m_TweenList)
    if (tween) tween->Play(true);
}

void AnimationTool::ClearAni() {
  // The member is already empty when the first tween is destroyed.
  for (const auto& tween : std::exchange(m_TweenList, {}))
    if (tween) Object::Destroy(*tween);
}

TweenAnimation& AnimationTool::GetTweenAni(int count) {
  // A number beyond the end adds just one: with 2 tweens, asking for 7 appends number 2.
  if (count < int(m_TweenList.size())) return *m_TweenList.at(size_t(count));
  return *m_TweenList.emplace_back(Self().Add<TweenAnimation>());
}
