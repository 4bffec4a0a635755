#pragma once
#include "engine/scene/Task.h"
#include "game/ui/bars/TwoBars.h"

class Sprite;
class TextMesh;

/// The bar over a monster's head. It shows at each change, and fades three seconds after the last.
class SceneHpSilder : public TwoBars<Sprite> {
 public:
  struct HpUIStruct : BarState {
    Ref<Sprite> SR;
  };

  void Init();
  void SetPercent(float curHp, float maxHp);
  /// Fades out.
  void Disapple();
  /// Out of sight at once, until the next change.
  void DisHpImmediate();

  /// For developers: every bar says its numbers.
  static inline bool m_bShowHPNum = false;

  Ref<Sprite> Board;
  HpUIStruct m_Front, m_Back;

  void OnWake() override;
  void OnFrame() override;
  void OnLate() override;
  void Fields(auto& f) {
    TwoBars::Fields(f);
    f("Board", Board);
  }

 private:
  Task HPAni(float change);
  Task HPBackAni(float change);
  Task DisappearAni(Ref<Sprite> renderer);

  Ref<TextMesh> m_HPText;
  float m_DisappearTime = 0;  // seconds since the last change
  bool m_bReadyToDisappear = false;
};
