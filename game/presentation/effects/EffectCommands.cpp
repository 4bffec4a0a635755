#include <glm/geometric.hpp>

#include "game/actors/heroine/MyPlayer.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/script/ScriptMgr.h"

// What a clip or a script lets fly and sound. Flags are 1 for yes; offsets are hundredths, and x points ahead.

namespace {

constexpr float NearSound = 200, FarSound = 1015.48f;  // between these a sound fades and moves to its side
constexpr float WidestPan = 0.85f;
constexpr float FaintestVolume = 0.1f;

bool Flag(const ScriptParams& param, size_t index) { return param.Int(index) == 1; }

Vector3 Ahead(const Character& who, const ScriptParams& param, size_t index) {
  const float x = param.Float(index), y = param.Float(index + 1);
  return who.Postion() + Vector3(who.FaceRight() ? x : -x, y, 0) / 100.0f;
}

/// What hangs on the actor itself turns with it.
Object* HoldPoint(const Actor& who, bool turns) { return turns ? &who.Self() : who.Self().TryChild("noChangeFace"); }

// --- what is seen

/// (unread, path, clip, x, y, time scale, attached, unused, in front, turns)
bool PlaySpineEffect(const ScriptCaller& caller, const ScriptParams& param) {
  auto* who = caller.As<Character>();
  if (!who) return true;
  Object* hold = HoldPoint(*who, Flag(param, 9));
  param.Int(7);
  EffectManager::Instance().CreateSpine(who, param.Text(1), Ahead(*who, param, 3), who->LocalScale(), Flag(param, 8),
                                        false, param.Float(5), param.Text(2), Flag(param, 6) ? hold : nullptr);
  return true;
}

/// (unread, path, clip, slot, time scale, turns)
bool PlaySpineEffectOnSlot(const ScriptCaller& caller, const ScriptParams& param) {
  auto* who = caller.As<Actor>();
  if (!who || !who->Animation()) return true;
  EffectManager::Instance().CreateSpineOnSlot(who, param.Text(1), *who->Animation(), param.Text(3), {1, 1, 1}, false,
                                              param.Float(4), param.Text(2), HoldPoint(*who, Flag(param, 5)));
  return true;
}

/// Both commands for particles begin with (path, x, y, attached, in front, turns, unused).
Object* Followed(const Character& who, const ScriptParams& param) {
  Object* hold = HoldPoint(who, Flag(param, 5));
  param.Int(6);
  return Flag(param, 3) ? hold : nullptr;
}

bool PlayParticleEffect(const ScriptCaller& caller, const ScriptParams& param) {
  if (const auto* who = caller.As<Character>())
    EffectManager::Instance().CreateParticle(param.Text(0), Followed(*who, param), Ahead(*who, param, 1),
                                             who->LocalScale(), Flag(param, 4));
  return true;
}

/// The slot, its last argument, stands in for the offsets.
bool PlayParticleEffectOnSlot(const ScriptCaller& caller, const ScriptParams& param) {
  const auto* who = caller.As<Character>();
  if (!who || !who->Animation()) return true;
  Ahead(*who, param, 1);
  EffectManager::Instance().CreateParticleOnSlot(param.Text(0), *who->Animation(), param.Text(7), Followed(*who, param),
                                                 who->LocalScale(), Flag(param, 4));
  return true;
}

// --- what is heard

/// (unread, sound): as the heroine hears it from the calling object.
bool PlayEffectByTarget(const ScriptCaller& caller, const ScriptParams& param) {
  const auto* source = caller.As<Object>();
  if (!source) return true;
  AudioMananger::AudioData sound{.Path = param.Text(1), .Type = AudioMananger::AudioType::BSE};
  const MyPlayer* heroine = MyPlayer::Instance();
  const Vector2 way = heroine ? Vector2(source->Position() - heroine->Postion()) : Vector2(0, 0);
  const float far = std::clamp((glm::length(way) - NearSound) / (FarSound - NearSound), 0.0f, 1.0f);
  sound.Pan = (way.x < 0 ? -1.0f : 1.0f) * (far < 1 ? WidestPan * far : 1);
  sound.Volume = Lerp(1.0f, FaintestVolume, far);
  AudioMananger::Instance().Play(sound);
  return true;
}

/// (unread, |sound,sound|): all of them.
void PlayEffect(const ScriptParams& param) {
  const std::string names = param.Text(1);
  for (const auto name : Split(names, ','))
    AudioMananger::Instance().Play({.Path = std::string(name), .Type = AudioMananger::AudioType::SE});
}

/// (sound, pitch, pan, volume)
void PlayEffectSingle(const ScriptParams& param) {
  AudioMananger::Instance().Play({.Path = param.Text(0),
                                  .Type = AudioMananger::AudioType::SE,
                                  .Volume = param.Float(3),
                                  .Pitch = param.Float(1),
                                  .Pan = param.Float(2)});
}

const bool effectCommandsRegistered = ScriptMgr::Register({{"playSpineEffect", PlaySpineEffect},
                                                           {"playSpineEffectOnSlot", PlaySpineEffectOnSlot},
                                                           {"playParticleEffect", PlayParticleEffect},
                                                           {"playParticleEffectOnSlot", PlayParticleEffectOnSlot},
                                                           {"playEffectByTarget", PlayEffectByTarget},
                                                           {"playEffect", Now<PlayEffect>},
                                                           {"playEffectSingle", Now<PlayEffectSingle>}});

}
