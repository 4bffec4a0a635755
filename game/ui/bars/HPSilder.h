#pragma once
#include <optional>

#include "engine/scene/Task.h"
#include "engine/ui/Image.h"
#include "game/ui/bars/AniCor.h"
#include "game/ui/bars/TwoBars.h"

/// A bar on a page. The front shows what is left; the back flashes where a hit has taken something, and runs ahead
/// when it comes back. Both images have their pivot in the middle and are written at their full width.
class HPSilder : public TwoBars<Image> {
 public:
  struct HpUIStruct : BarState {
    Ref<Image> RT;
  };

  void Init();
  /// Slides there. The callback is for a loss: it comes when the back has caught up, unless another change is sooner.
  void SetPercent(float val, Callback<> callback = {});
  /// Jumps there, but SetPercent goes on reckoning from its own last value.
  void SetPercentNoAni(float val);
  /// Moves only the front.
  void Refresh(float val);
  /// Leaves the back where it is.
  void StopAni() {
    StopTasks();
    m_Arrived = {};
  }
  /// Makes one of the two longer by a part of its full width; its left edge stays.
  void SetHPUI(HpUIStruct& hp, float change);

  int BackTimes = 2, FrontTimes = 4;  // frames, for a loss
  HpUIStruct m_Front, m_Back;

  void OnWake() override { Init(); }
  /// A change that was on its way while the page was hidden has arrived.
  void OnEnable() override;
  void OnFrame() override;
  void Fields(auto& f) {
    TwoBars::Fields(f);
    f("BackTimes", BackTimes);
    f("FrontTimes", FrontTimes);
  }

 private:
  Task HPAni(float change);
  Task HPBackAni(float change);
  Task HPBackAniAdd(float change);

  std::optional<AniCor> m_FrontAni;
  Callback<> m_Arrived;
};
