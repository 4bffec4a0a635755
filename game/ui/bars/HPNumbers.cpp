/*
 * Lays a number out as a row of digit sprites and replays their tweens. OnFrame counts the life
 * time down and hides the row at its end. Digits are cloned when a longer number first needs them
 * and kept for reuse: 1250 followed by 87 leaves four, two of them switched off.
 */
#include "game/ui/bars/HPNumbers.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "game/ui/widgets/TweenAnimation.h"

COMPONENT(HPNumbers);

namespace {

constexpr int DigitOrder = 10;

}

void HPNumbers::SetNumber(int val) {
  if (val == 0 || Numbers.empty()) return;
  m_CurLifeTime = LifeTime;
  Self().SetActive(true);

  // Widened first, since the lowest int has no positive counterpart; the sign is dropped, so -120
  // reads 120.
  const std::string digits = std::to_string(std::abs(int64_t(val)));
  m_Digits = digits.size();
  for (size_t i = 0; i < digits.size(); ++i) {
    if (i == m_ListArray.size()) m_ListArray.push_back(MakeDigit());
    Sprite& digit = *m_ListArray[i];
    const float x = float(i) * Space;
    digit.m_Picture = Numbers.at(size_t(digits[i] - '0'));
    digit.m_Order = DigitOrder;
    digit.Self().SetLocalPosition({x, 0, 0});
    digit.Self().SetActive(true);
    for (TweenAnimation* tween : digit.Self().GetAllBelow<TweenAnimation>()) {
      if (tween->AType == TweenAnimation::AniType::Move) tween->AniPos.x = x;
      tween->PlayWithRecover = true;
      tween->Play(true);
    }
  }
  for (size_t i = digits.size(); i < m_ListArray.size(); ++i) m_ListArray[i]->Self().SetActive(false);
}

Ref<Sprite> HPNumbers::MakeDigit() {
  Sprite& digit = TexPrefab->Clone(&Self())->Get<Sprite>();
  // Tinted once, as it is cloned: a later change of m_Tint reaches only digits made after it.
  digit.m_Color = digit.m_Color * m_Tint;
  for (TweenAnimation* tween : digit.Self().GetAllBelow<TweenAnimation>(Object::Inactive::Included))
    tween->AniColor = tween->AniColor * m_Tint;
  return &digit;
}

std::pair<float, float> HPNumbers::Span() const {
  // With Space 0.5, three digits at x 10 span 9.75 to 11.25.
  const float left = Self().Position().x - Space / 2;
  return {left, left + float(m_Digits) * Space};
}

void HPNumbers::OnFrame() {
  m_CurLifeTime -= Time::Delta();
  if (m_CurLifeTime >= 0) return;
  Self().SetActive(false);
  FinishCallback();
}
