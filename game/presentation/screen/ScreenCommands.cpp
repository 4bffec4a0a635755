#include "engine/render/Camera.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/looks/CharacterShader.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/presentation/PossibleTimes.h"
#include "game/script/ScriptMgr.h"

// What scripts and clips do to the whole picture. All but darkCorner leave their first argument unread, where a clip
// writes "this".

namespace {

constexpr float UsualMotionBlur = 0.9f;

ImageEffectMgr& Effects() { return ImageEffectMgr::Instance(); }

/// Seconds to fade in, to stay and to fade out.
struct Times {
  float in = 0, keep = 0, out = 0;

  static Times At(const ScriptParams& param, size_t first) {
    return {param.Float(first), param.Float(first + 1), param.Float(first + 2)};
  }
  /// By one of the manager's effects.
  bool Playable() const {
    if (in == 0 && keep == 0 && out == 0) Log::Warning("a screen effect without any time stays until she leaves");
    return PossibleTimes({in, keep, out});
  }
};

/// Where on the screen the heroine is, moved by arguments 1 and 2.
Vector2 NearHer(const ScriptParams& param) {
  const Vector3 offset(param.Float(1), param.Float(2), 0);
  const MyPlayer* heroine = MyPlayer::Instance();
  return heroine && Camera::Main() ? Camera::Main()->WorldToView(heroine->Postion() + offset) : Vector2(0.5f);
}

/// (unread, x, y, keep distance, sample distance, strength, in, keep, out)
void DirectionBlur(const ScriptParams& param) {
  const Vector2 center = NearHer(param);
  if (const auto t = Times::At(param, 6); t.Playable())
    Effects().PlayRadialBlur(center.x, center.y, param.Float(3), param.Float(4), param.Float(5), t.in, t.keep, t.out,
                             false);
}

/// (unread, x, y, strength, in, keep, out)
void StunBlur(const ScriptParams& param) {
  const Vector2 center = NearHer(param);
  if (const auto t = Times::At(param, 4); t.Playable())
    Effects().PlayStunBlur(center.x, 1 - center.y, 2 * param.Float(3), t.in, t.keep, t.out, false);
}

/// (unread, in, keep, out, strength)
void Exposure(const ScriptParams& param) {
  if (const auto t = Times::At(param, 1); t.Playable())
    Effects().PlayBloom(2 * param.Float(4), t.in, t.keep, t.out, false);
}

/// (unread, strength, in, keep, out)
void Contrast(const ScriptParams& param) {
  if (const auto t = Times::At(param, 2); t.Playable())
    Effects().PlayContrast(param.Float(1), t.in, t.keep, t.out, false);
}

/// (unread, saturation, in, keep, out)
void Saturation(const ScriptParams& param) {
  if (const auto t = Times::At(param, 2); t.Playable())
    Effects().PlayeSaturation(param.Float(1), t.in, t.keep, t.out, false);
}

/// (unread, keep)
void Grayscale(const ScriptParams& param) {
  if (const Times t{.keep = param.Float(1)}; t.Playable()) Effects().PlayeGrayscale(t.keep, false);
}

/// (unread, keep)
void Invert(const ScriptParams& param) {
  if (const Times t{.keep = param.Float(1)}; t.Playable()) Effects().PlayInvert(t.keep, false);
}

/// (unread, on) or (unread, on, amount)
void BlurMotion(const ScriptParams& param) {
  Effects().PlayeMotionBlur(param.Bool(1), param.Count() == 3 ? param.Float(2) : UsualMotionBlur);
}

/// (unread, on), for the fighter who calls it.
bool SetGhostEffect(const ScriptCaller& caller, const ScriptParams& param) {
  const auto* who = caller.As<Character>();
  if (who) who->CharShader->SetGhostEffect(param.Bool(1));
  return who;
}

/// (darkness, blur, its spread, fringes), and then (in, keep, out) or (time, curve)
void DarkCorner(const ScriptParams& param) {
  const float V = param.Float(0), BC = param.Float(1), BD = param.Float(2), CA = param.Float(3);
  const bool timed = param.Count() == 7;
  const Times t = timed ? Times::At(param, 4) : Times{.keep = param.Float(4)};
  if (!PossibleTimes({t.in, t.keep, t.out})) return;
  if (timed)
    CameraMgr::Instance().SetDarkCorner(V, BC, BD, CA, t.in, t.keep, t.out);
  else
    CameraMgr::Instance().SetDarkCorner(V, BC, BD, CA, t.keep, param.Text(5));
}

const bool screenCommandsRegistered = ScriptMgr::Register({{"directionBlur", Now<DirectionBlur>},
                                                           {"stunBlur", Now<StunBlur>},
                                                           {"exposure", Now<Exposure>},
                                                           {"grayscale", Now<Grayscale>},
                                                           {"contrast", Now<Contrast>},
                                                           {"saturation", Now<Saturation>},
                                                           {"invert", Now<Invert>},
                                                           {"motionBlur", Now<BlurMotion>},
                                                           {"setGhostEffect", SetGhostEffect},
                                                           {"darkCorner", Now<DarkCorner>}});

}
