/*
 * Registers the script commands for sound and music. Some name a file and go straight to
 * AudioMananger. Others name an object by its path: the ones for scene music look below the
 * current place for a TickMusicControl, and the one that changes music looks below the object
 * "Scene" for an AudioSource. When nothing is found there, the command does nothing.
 */
#include "game/core/ResourceMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/audio/TickMusicControl.h"
#include "game/script/ScriptMgr.h"

// What scripts let the player hear.

namespace {

AudioMananger& Audio() { return AudioMananger::Instance(); }

template <class T>
T* Below(const Object* root, const std::string& path) {
  // A missing root counts as a missing child, so callers needn't check first whether a place
  // stands.
  const Object* object = root ? root->TryChild(path) : nullptr;
  return object ? object->TryGet<T>() : nullptr;
}

/// A music source of the place, by its path. From now on it plays whenever it is switched on.
TickMusicControl* TakeSource(const std::string& path) {
  auto* source = Below<TickMusicControl>(LevelMgr::Instance().CurPartObj(), path);
  if (source) source->IsPlayOnAwake = true;
  return source;
}

/// Any one of the names.
void PlayAudio(const ScriptParams& param) {
  const auto chosen = size_t(ToolMath::ran(0, int(param.Count())));
  Audio().Play({.Path = param.Text(chosen), .Type = AudioMananger::AudioType::SE});
}

void PlayBGM(const ScriptParams& param) {
  // Fadein is always set, but with an InTime of 0 the music starts at its full volume, because
  // AudioMananger::Start fades only over a time above 0.
  Audio().PlayBGM({.Path = param.Text(0), .InTime = param.Float(1), .OutTime = param.Float(2), .Fadein = true});
}

void PlaySceneMusic(const ScriptParams& param) {
  const float from = param.Float(1), to = param.Float(2), time = param.Float(3);
  if (TickMusicControl* source = TakeSource(param.Text(0))) {
    source->DoPlay();
    source->PlayFadeIn(from, to, time);
  }
}

void FadeOutSceneMusic(const ScriptParams& param) {
  const float time = param.Float(1);
  if (TickMusicControl* source = TakeSource(param.Text(0))) source->PlayFadeOut(time);
}

/// The new clip is heard when the source is played the next time.
void ChangeSceneMusic(const ScriptParams& param) {
  // This path begins at "Scene", not at the current place, so a path written for playSceneMusic
  // doesn't fit here unchanged.
  auto* source = Below<AudioSource>(Object::Find("Scene"), param.Text(0));
  if (!source) return;
  // The clip arrives later, so the source keeps its old one until then. The name goes to the
  // loader as it is, whereas playAudio has its folder put in front.
  ResourceMgr::Instance().LoadAsyn<AudioClip>(
      param.Text(1), {source, [source](std::shared_ptr<AudioClip> clip) { source->m_Clip = std::move(clip); }});
}

// The script gives the direction first and the time second; the call takes them the other way
// round.
void FadeInOrOutMusic(const ScriptParams& param) { Audio().ChangeVolumeByLevel(param.Float(1), param.Bool(0)); }

const bool audioCommandsRegistered = ScriptMgr::Register({{"playAudio", Now<PlayAudio>},
                                                          {"playBGM", Now<PlayBGM>},
                                                          {"playSceneMusic", Now<PlaySceneMusic>},
                                                          {"fadeOutSceneMusic", Now<FadeOutSceneMusic>},
                                                          {"changeSceneMusic", Now<ChangeSceneMusic>},
                                                          {"fadeInOrOutMusic", Now<FadeInOrOutMusic>}});

}
