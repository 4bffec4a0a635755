/*
 * Times engine frames with no sound and with 32 looping sources of one clip, all started before
 * the timing begins.
 */
#include <benchmark/benchmark.h>

#include "ContentFolders.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Object.h"

/// A frame in which so many sounds are mixed.
static void PlaySounds(benchmark::State& state) {
  Engine engine({.content = {ContentBuilt}, .user = {}});
  const auto clip = Assets::Load<AudioClip>("Auidio/BSE/ford");
  if (!clip) return state.SkipWithError("there is no sound");
  for (int64_t i = 0; i < state.range(0); ++i) {
    auto* source = Object::Create("sound")->Add<AudioSource>();
    source->m_Clip = clip;
    source->m_Loop = true;
    // With 32 sources the pitch runs from 1 to 1.31, so no two play the clip at the same rate.
    source->m_Pitch = 1 + 0.01f * float(i);
    source->m_Pan = i % 2 ? 0.5f : -0.5f;
    source->Play();
  }
  for (auto _ : state) engine.Frame(1 / 60.0f);
}
BENCHMARK(PlaySounds)->Arg(0)->Arg(32);
