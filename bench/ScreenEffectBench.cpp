/*
 * Times a drawn frame with one screen effect on the camera. Each benchmark hands an instance of
 * Add, or null, to ScreenEffectCost, which opens an offscreen window, builds an engine and a
 * camera, adds the effect and draws frame after frame. The run without an effect is the base
 * against which the others are read.
 */
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "ContentFolders.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ColorEffects.h"
#include "engine/render/effects/LensEffects.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Object.h"
#include "engine/window/Window.h"
#include "game/presentation/atmosphere/FogOfWar.h"
#include "game/presentation/screen/Blurs.h"

template <class Effect>
static void Add(Object& camera) {
  [[maybe_unused]] Effect* effect = camera.Add<Effect>();
  // The condition is settled at compile time, so effects not derived from IMyImageEffect needn't
  // have SetTimes.
  if constexpr (std::is_base_of_v<IMyImageEffect, Effect>) effect->SetTimes(0, 0, 0);
  if constexpr (std::is_same_v<MyRadialBlur2, Effect>) effect->SampleDist = effect->SampleStrength = 2;
}

/// An empty frame of 1280 × 720 pixels with one effect, or without any, until the graphics card is through with it.
static void ScreenEffectCost(benchmark::State& state, void (*add)(Object&)) {
  Window::Open({.title = "benchmark", .size = {1280, 720}, .offscreen = true});
  {
    // The inner block ends the engine while the window is still open.
    Engine engine({.content = {ContentSources, ContentBuilt}, .user = {}});
    Object& camera = Object::Create("camera")->Add<Camera>()->Self();
    if (add) add(camera);
    // What the first frames do only once stays out of the timing.
    for (int i = 0; i < 3; ++i) engine.Frame(0.017f);
    for (auto _ : state) {
      engine.Frame(0.017f);
      // Without this the time would cover little more than handing the commands over.
      glFinish();
    }
  }
  Window::Close();
}

// Real time, since the thread's CPU time can leave out its wait for the graphics card.
#define EFFECT(name, add) BENCHMARK_CAPTURE(ScreenEffectCost, name, add)->Unit(benchmark::kMillisecond)->UseRealTime()
EFFECT(None, nullptr);
EFFECT(Grayscale, Add<GrayscaleEffect>);
EFFECT(Contrast, Add<ContrastEffect>);
EFFECT(Curves, Add<CurvesEffect>);
EFFECT(Vignette, Add<VignetteEffect>);
EFFECT(Bloom, Add<BloomEffect>);
EFFECT(MotionBlur, Add<MotionBlurEffect>);
EFFECT(RadialBlur, Add<MyRadialBlur>);
EFFECT(RadialBlur2, Add<MyRadialBlur2>);
EFFECT(StunBlur, Add<MyStunBlur>);
EFFECT(FogMask, Add<FogOfWarColorMask>);
