/*
 * Measures a page of 400 graphics in three states: untouched, with one image resized in each
 * frame, and with every text replaced. The engine is made before the page, whose constructor loads
 * a picture and creates objects. Where something changes, Paint follows the engine's frame and
 * draws all graphics through the page's own painter and batch; the page at rest is measured
 * without it.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/Engine.h"
#include "engine/scene/files/Assets.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Text.h"

namespace {

/// A full page: 400 objects with 200 images and 200 texts of 20 characters each, in 20 groups.
struct Page {
  Page() {
    const auto white = Assets::Load<Picture>("white");
    Object* canvas = Object::Create("Canvas");
    canvas->Add<Canvas>();
    for (int i = 0; i < 20; ++i) {
      Object* group = Object::Create("group", canvas);
      // The rows lie 50 apart, from -500 to 450, and are 50 high, so they touch without
      // overlapping.
      group->SetRect({.position = {0, 50 * i - 500}, .size = {1900, 50}});
      group->Add<CanvasGroup>();
      for (int j = 0; j < 10; ++j) {
        Object* back = Object::Create("back", group);
        // Ten in a row, from -855 to 855. At 190 apart and 180 wide they leave gaps of 10.
        back->SetRect({.position = {190 * j - 855, 0}, .size = {180, 46}});
        images.push_back(back->Add<Image>());
        images.back()->SetPicture(white);
        images.back()->SetColor({0.1f, 0.2f, 0.3f});
        Object* label = Object::Create("label", back);
        label->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {0, 0}});
        texts.push_back(label->Add<Text>());
        texts.back()->SetFontSize(16);
        texts.back()->SetText("继续游戏 Continue it!");
      }
    }
  }
  /// What a changed page costs before the graphics card gets it.
  void Paint() const {
    painter.Clear(1);
    // Both lists grow together in the constructor, so one index fits both, and each text is drawn
    // right after the image it lies on.
    for (size_t i = 0; i < images.size(); ++i)
      for (const Graphic* graphic : {static_cast<Graphic*>(images[i]), static_cast<Graphic*>(texts[i])}) {
        painter.Begin(graphic->Self().ToWorld(), {});
        graphic->Draw(painter);
      }
    painter.Finish(batch);
    batch.Flush();
  }

  // Mutable, since the benchmarks hold a const page and Paint has to change both.
  mutable Painter painter;
  mutable Batch batch;
  std::vector<Image*> images;
  std::vector<Text*> texts;
};

}

/// A frame with nothing but a page in which nothing happens.
static void PageAtRest(benchmark::State& state) {
  Engine engine({});
  const Page page;
  // The page's first frame isn't timed.
  engine.Frame(0);
  for (auto _ : state) engine.Frame(0);
}
BENCHMARK(PageAtRest)->Unit(benchmark::kMicrosecond);

/// One bar moves, as in the HUD of a fight.
static void PageWithOneBar(benchmark::State& state) {
  Engine engine({});
  const Page page;
  float width = 0;
  for (auto _ : state) {
    // The width climbs by 1 to 181, the first value above 180, and then falls to 0. No frame sees
    // the same size as the one before.
    page.images[0]->Self().SetSize({width = width > 180 ? 0 : width + 1, 46});
    engine.Frame(0);
    page.Paint();
  }
  // The result is dropped on purpose: this clears what the loop has counted, so that the next call
  // tells of a single Paint.
  Batch::TakeCounts();
  page.Paint();
  state.counters["calls"] = Batch::TakeCounts().calls;
}
BENCHMARK(PageWithOneBar)->Unit(benchmark::kMicrosecond);

/// Every text changes in every frame.
static void PageWithNewTexts(benchmark::State& state) {
  Engine engine({});
  const Page page;
  int number = 0;
  for (auto _ : state) {
    ++number;
    // Three digits at any time, 7 as 007 and 1000 as 000, so the length stays the same while the
    // text differs from the last frame's.
    for (Text* text : page.texts) text->SetText(fmt::format("继续游戏 Continue {:03}", number % 1000));
    engine.Frame(0);
    page.Paint();
  }
}
BENCHMARK(PageWithNewTexts)->Unit(benchmark::kMicrosecond);
