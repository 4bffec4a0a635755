#pragma once
#include <memory>
#include <vector>

#include "engine/render/shapes/Sprite.h"

/// A number that pops up over whoever was hit: a row of digits, each a copy of one with tweens of its own.
class HPNumbers : public Component {
 public:
  /// Shows it for its life time. 0 changes nothing.
  void SetNumber(int val);
  /// From the left edge of its first digit to the right one of its last.
  std::pair<float, float> Span() const;

  std::vector<std::shared_ptr<Picture>> Numbers;  // of the digits 0 to 9
  float Space = 0;                                // from one digit to the next
  float LifeTime = 1;
  Ref<Object> TexPrefab;
  Color m_Tint{};  // over the colours that its digits have
  Callback<> FinishCallback;

  void OnFrame() override;
  void Fields(auto& f) {
    f("Numbers", Numbers);
    f("Space", Space);
    f("LifeTime", LifeTime);
    f("TexPrefab", TexPrefab);
  }

 private:
  Ref<Sprite> MakeDigit();

  float m_CurLifeTime = 0;
  size_t m_Digits = 0;
  std::vector<Ref<Sprite>> m_ListArray;  // as many as the longest number has needed
};
