/*
 * Times whole frames drawn into a tiny offscreen window. Each Add function fills the scene of the
 * running engine with one kind of content, and DrawPicture calls those it is given once, after the
 * engine and camera exist and before the timing. The captures at the end choose the mix.
 */
#include <benchmark/benchmark.h>

#include "ContentFolders.h"
#include "engine/render/Camera.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Engine.h"
#include "engine/scene/files/Assets.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/window/Window.h"

namespace {

constexpr int Figures = 100, Sprites = 2000, Widgets = 100;

// Columns run from -4.5 to just below 4.5, in ten rows from -2.5 to 2. Number 25 of 100 lands at
// -2.25, 0.
Vector3 Spread(int i, int count) { return {9.0f * float(i) / float(count) - 4.5f, float(i % 10) * 0.5f - 2.5f, 0}; }

void AddFigures() {
  const auto data = Assets::Load<SkeletonData>("Skeletons/MC");
  for (int i = 0; i < Figures; ++i) {
    auto* figure = Object::Create("figure")->Add<Skeleton>();
    figure->SetData(data);
    figure->Play("run", true);
    figure->Self().SetPosition(Spread(i, Figures));
  }
}

void AddSprites() {
  const auto picture = Assets::Load<Picture>("Scenery/Plants/Grass");
  for (int i = 0; i < Sprites; ++i) {
    auto* sprite = Object::Create("sprite")->Add<Sprite>();
    sprite->m_Picture = picture;
    sprite->Self().SetPosition(Spread(i, Sprites));
  }
}

void AddPage() {
  Object* canvas = Object::Create("Canvas");
  canvas->Add<Canvas>();
  for (int i = 0; i < Widgets; ++i) {
    Object* back = Object::Create("back", canvas);
    // Ten columns 190 apart and ten rows 50 apart, wider than the widgets, so none overlap. Number
    // 37 sits at 475, -100.
    back->SetRect({.position = {190 * (i % 10) - 855, 50 * (i / 10) - 250}, .size = {180, 46}});
    back->Add<Image>()->SetPicture(Assets::Load<Picture>("white"));
    Object* label = Object::Create("label", back);
    label->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {0, 0}});
    label->Add<Text>()->SetText("继续游戏 Continue");
  }
}

}

/// A frame with 100 running figures, 2,000 sprites and a page of 200 widgets, and with each of them alone. The window
/// is so small that filling its pixels costs nothing.
static void DrawPicture(benchmark::State& state, std::initializer_list<void (*)()> parts) {
  Window::Open({.title = "benchmark", .size = {16, 9}, .offscreen = true});
  {
    // The inner block ends the engine's life before the window closes, so its objects are gone
    // while the window is still open.
    Engine engine({.content = {ContentSources, ContentBuilt}, .user = {}});
    Object::Create("camera")->Add<Camera>()->Self().SetPosition({0, 0, -60});
    for (const auto add : parts) add();
    // Work done only in the first frames stays out of the measured time.
    for (int i = 0; i < 10; ++i) engine.Frame(0.017f);
    for (auto _ : state) engine.Frame(0.017f);
  }
  Window::Close();
}
// With no parts only the camera is left, which gives the base cost to subtract from the others.
BENCHMARK_CAPTURE(DrawPicture, Nothing, {})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DrawPicture, Figures, {AddFigures})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DrawPicture, Sprites, {AddSprites})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DrawPicture, Page, {AddPage})->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DrawPicture, All, {AddFigures, AddSprites, AddPage})->Unit(benchmark::kMicrosecond);
