#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <malloc.h>

#include "engine/input/Input.h"
#include "engine/render/Drawing.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/bot/Bot.h"

namespace {

constexpr int MostDeaths = 20;

/// All that the program has asked for and not given back. Where pictures are drawn by software, their textures too.
double Megabytes() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

std::string Place() { return LevelMgr::PartKey(LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part); }

bool BeginOnEasy(TestGame& game) {
  if (!game.RunTo(EGameState_LogIn, 30)) return false;
  game.Run(2);
  const Object& title = UIManager::Instance().GetUIPage<UIPageBase>(UIPage::BeginPage)->Self();
  for (const char* path :
       {"Container/part1/NewGame/Button", "ChooseLevel/Grid/Easy/Button", "ChooseLevel/joinGameButton"}) {
    const Object& widget = title.Child(path);
    const Vector2 middle(widget.ToWorld(Vector3(widget.LocalBounds().Center(), 0)));
    for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
      Input::Point({.kind = kind, .pointer = 0, .position = middle});
      game.Frames(1);
    }
    game.Run(1);
  }
  return game.RunTo(EGameState_Run, 60);
}

/// What the frames in a place cost at the most.
struct Stay {
  std::string place;
  int calls = 0;
  double megabytes = 0;
};

}

/// From New game to the ending, with every frame drawn but for its pixels. The label tells of each place in turn its
/// most calls to the graphics card and its most memory. That of the ending is held against the first place's, and
/// against what is in use as she arrives there.
static void WholeGame(benchmark::State& state) {
  constexpr int FramesBetweenWeighings = 60;
  if (!Window::Open({.title = "", .offscreen = true})) return state.SkipWithError("there is nothing to draw with");
  glEnable(GL_RASTERIZER_DISCARD);
  std::vector<Stay> road;
  double arrival = 0;
  for (auto _ : state) {
    TestGame game;
    if (!BeginOnEasy(game)) {
      state.SkipWithError("the game doesn't begin");
      break;
    }
    Log::SetOn(false);  // or its lines would be kept
    Bot bot(game);
    bot.m_Watch = [&, frame = 0]() mutable {
      if (road.empty() || road.back().place != Place()) road.push_back({Place()});
      Stay& stay = road.back();
      stay.calls = std::max(stay.calls, Drawing::Counts().calls);
      if (frame++ % FramesBetweenWeighings == 0) stay.megabytes = std::max(stay.megabytes, Megabytes());
    };
    bot.Arrive();
    arrival = Megabytes();
    for (int deaths = 0; !SystermMgr::Instance().m_IsFinishGame;) {
      try {
        bot.PlayPlace();
      } catch (const Bot::Stuck& stuck) {
        if (MyPlayer::Instance()->CurActionState() != EActionState::dead || ++deaths > MostDeaths) {
          state.SkipWithError(fmt::format("{}: {}", Place(), stuck.what()).c_str());
          break;
        }
        game.Run(7);
        bot.Arrive();
      }
    }
    Log::SetOn(true);
  }
  Window::Close();
  if (state.error_occurred()) return;

  std::string label;
  for (const Stay& stay : road)
    label += fmt::format("\n  {}: {} calls, {:.0f} MB", stay.place, stay.calls, stay.megabytes);
  state.SetLabel(label);
  state.counters["most_draw_calls"] = std::ranges::max(road, {}, &Stay::calls).calls;
  state.counters["ending_by_first_place"] = road.back().megabytes / road.front().megabytes;
  state.counters["ending_by_first_frame"] = road.back().megabytes / arrival;
}
BENCHMARK(WholeGame)->Iterations(1)->Unit(benchmark::kSecond);
