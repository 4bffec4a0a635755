#pragma once
#include <optional>

#include "engine/tween/Tween.h"

/// A change of one property that stands in a template; code only says when, and in which direction. Forward leads to
/// the value that is written here, backward to the one that the object was born with.
///
///   <TweenAnimation AType="Move" Local="true" AniPos="40,0" Duration="0.2" AniEase="OutBack"/>
///
/// A single play runs by the real clock, a loop by the game's.
class TweenAnimation : public Component {
 public:
  enum class AniType {
    None,
    Move,
    Rotate,
    Scale,
    Color,
    ColorChild,  // the alpha of every graphic below
    LightIntensity,
    MeshOffset,  // how fast a material's picture scrolls
    ParticleStartColor,
    FillAmount
  };
  /// What the end of a single play sets off.
  enum class DelegateType { None, ActiveOtherAni, SendMessage, Both };

  /// Begins after the delay. What still runs goes on beside it.
  void Play(bool forward);
  /// Leaves the newest one where it is, without its end.
  void Stop() { m_Tween.Stop(); }
  bool IsPlaying() const { return m_Tween.Playing(); }
  void AniReverse() { Forward = !Forward; }
  /// Where it stands now is where it was born; it moves this far from there.
  void ResetBornPos(Vector3 disPos);

  void OnStart() override;

  Ref<Object> Target;  // none is its own object
  AniType AType = AniType::None;
  bool Local = false;
  Vector3 AniPos{0, 0, 0};
  Vector3 AniEule{0, 0, 0};
  Vector3 AniScale{1, 1, 1};
  float BornAlpha = 0;
  float EndAlpha = 0;
  Color AniColor;
  float AniFillAmount = 0;
  float LightIntensity = 0;
  Vector2 MeshOffset{0, 0};

  float Duration = 0;
  Ease AniEase = Ease::OutQuad;
  bool UseSelfCurve = false;
  Curve AniCurve;
  float Delay = 0;  // 0 is the short wait that every play has
  bool Forward = false;
  bool Loop = false;
  bool AutoPlay = false;
  bool Symmetry = false;         // there and back again
  bool PlayWithRecover = false;  // each play begins as it was born

  DelegateType DType = DelegateType::None;
  Ref<Object> DTObject;  // hears the message; without it nothing is set off at all
  std::string DTMes;
  Ref<TweenAnimation> DTAnimation;

  void Fields(auto& f) {
    f("Target", Target);
    f("AType", AType);
    f("Local", Local);
    f("AniPos", AniPos);
    f("AniEule", AniEule);
    f("AniScale", AniScale);
    f("BornAlpha", BornAlpha);
    f("EndAlpha", EndAlpha);
    f("AniColor", AniColor);
    f("AniFillAmount", AniFillAmount);
    f("LightIntensity", LightIntensity);
    f("MeshOffset", MeshOffset);
    f("Duration", Duration);
    f("AniEase", AniEase);
    f("UseSelfCurve", UseSelfCurve);
    f("AniCurve", AniCurve);
    f("Delay", Delay);
    f("Forward", Forward);
    f("Loop", Loop);
    f("AutoPlay", AutoPlay);
    f("Symmetry", Symmetry);
    f("PlayWithRecover", PlayWithRecover);
    f("DType", DType);
    f("DTObject", DTObject);
    f("DTMes", DTMes);
    f("DTAnimation", DTAnimation);
  }

 private:
  struct Born {
    Vector3 position, angles, scale;
    Color color{};
    float fillAmount = 0;
    float lightIntensity = 0;
    Vector2 meshOffset{0, 0};
  };

  Born& AsBorn();
  Vector3 Angles() const;
  void SetAngles(Vector3 degrees) const;
  void Recover();
  void PlayAnimation();
  Tween Change(const Easing& easing);
  void EndStep();
  void LoopStep();

  std::optional<Born> m_Born;  // from its start or its first play on, whichever is earlier
  Tween m_Tween;
  bool m_ComesBack = false;
};
ENUM_NAMES(TweenAnimation::AniType, None, Move, Rotate, Scale, Color, ColorChild, LightIntensity, MeshOffset,
           ParticleStartColor, FillAmount)
ENUM_NAMES(TweenAnimation::DelegateType, None, ActiveOtherAni, SendMessage, Both)
