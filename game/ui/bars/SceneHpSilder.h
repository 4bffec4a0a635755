#pragma once
#include "engine/base/Math.h"
#include "engine/scene/Task.h"

class Sprite;
class TextMesh;

/// The bar over a monster's head. It shows at each change, and fades three seconds after the last.
class SceneHpSilder : public Component {
 public:
  struct HpUIStruct {
    Ref<Sprite> SR;
    float CurPercent = 1;  // what it shows now
    float Width = 0;       // when it is full
    int AniTimes = 0;      // frames of its last change
    Color From{}, To{}, CurColor{};
  };

  void Init();
  void SetPercent(float curHp, float maxHp);
  /// Fades out.
  void Disapple();
  /// Out of sight at once, until the next change.
  void DisHpImmediate();

  /// For developers: every bar says its numbers.
  static inline bool m_bShowHPNum = false;

  Ref<Sprite> Front, Back, Board;
  Color Front_From, Front_To, Back_From, Back_To;
  HpUIStruct m_Front, m_Back;
  float m_CurPercent = 1;

  void OnWake() override;
  void OnFrame() override;
  void OnLate() override;
  void Fields(auto& f) {
    f("Front", Front);
    f("Front_From", Front_From);
    f("Front_To", Front_To);
    f("Back", Back);
    f("Back_From", Back_From);
    f("Back_To", Back_To);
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
