#pragma once
#include <optional>

#include "engine/scene/Task.h"
#include "engine/ui/Image.h"
#include "game/ui/bars/AniCor.h"

/// A bar on a page. The front shows what is left; the back flashes where a hit has taken something, and runs ahead
/// when it comes back. Both images have their pivot in the middle and are written at their full width.
class HPSilder : public Component {
 public:
  struct HpUIStruct {
    Ref<Image> RT;
    float CurPercent = 1;  // what it shows now
    float Width = 0;       // when it is full
    int AniTimes = 0;      // frames of its last change
    Color From{}, To{}, CurColor{};
  };

  void Init();
  /// Slides there. The callback is for a loss: it comes when the back has caught up, unless another change is sooner.
  void SetPercent(float val, Callback<> callback = {});
  /// Jumps there, but SetPercent goes on reckoning from its own last value.
  void SetPercentNoAni(float val);
  /// Moves only the front.
  void Refresh(float val);
  /// Leaves the back where it is.
  void StopAni() { StopTasks(); }
  /// Makes one of the two longer by a part of its full width; its left edge stays.
  void SetHPUI(HpUIStruct& hp, float change);

  Ref<Image> Front, Back;
  Color Front_From, Front_To, Back_From, Back_To;
  int BackTimes = 2, FrontTimes = 4;  // frames, for a loss
  HpUIStruct m_Front, m_Back;
  float m_CurPercent = 1;

  void OnWake() override { Init(); }
  void OnFrame() override;
  void Fields(auto& f) {
    f("Front", Front);
    f("Front_From", Front_From);
    f("Front_To", Front_To);
    f("Back", Back);
    f("Back_From", Back_From);
    f("Back_To", Back_To);
    f("BackTimes", BackTimes);
    f("FrontTimes", FrontTimes);
  }

 private:
  Task HPAni(float change);
  Task HPBackAni(float change, Callback<> callback);
  Task HPBackAniAdd(float change);

  std::optional<AniCor> m_FrontAni;
};
