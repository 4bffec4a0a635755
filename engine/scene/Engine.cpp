/*
 * Drives the game: builds the world and the registered systems, then runs frames. Picture turns
 * elapsed time into a number of usual frames and Frame asks for exactly one; both go through
 * Frames, which calls Step for the game's progress and Draw once at the end. Focus and quitting
 * are shared static flags that the constructor resets.
 */
#include "engine/scene/Engine.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Task.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/scene/files/Assets.h"
#include "engine/scene/files/Files.h"

namespace {

/// A display of 59.94 or 60.3 pictures a second gets one frame for each, since the small debt that every picture leaves
/// is forgotten before it makes a whole frame.
constexpr float KeptDebt = 0.9f;
constexpr float MostFrames = 6;  // a picture that takes longer slows the game down

struct SystemKind {
  std::function<std::unique_ptr<System>()> make;
  std::vector<Phase> phases;
};

// A static inside a function, because systems register before main and in no fixed order among
// source files.
auto& SystemKinds() {
  static std::vector<SystemKind> kinds;
  return kinds;
}

auto& EndCalls() {
  static std::vector<void (*)()> calls;
  return calls;
}

bool s_Quitting = false;
bool s_RealTime = false;
bool s_Focus = true;

}

bool System::Register(std::function<std::unique_ptr<System>()> make, std::vector<Phase> phases) {
  SystemKinds().push_back({std::move(make), std::move(phases)});
  return true;
}

// The order matters: Layers::Read loads an asset, so Assets must be open. Systems are made in the
// order of SystemKinds, and Run relies on equal indices.
Engine::Engine(const Options& options) {
  s_Quitting = false;
  s_RealTime = options.realTime;
  s_Focus = true;
  Random::Seed(options.seed);
  Time::Reset();
  Files::SetUserFolder(options.user);
  Assets::Open(options.content, options.realTime);
  Layers::Read();
  Scenes::Reset();
  World::Open();
  for (const auto& kind : SystemKinds()) m_Systems.push_back(kind.make());
}

// Components hear of the end while world and assets still stand. The systems go last, the newest
// first.
Engine::~Engine() {
  World::CallQuit();
  World::Close();
  Tasks::Reset();
  for (const auto call : EndCalls()) Guard("engine", call);
  Scenes::Reset();
  World::Close();  // what those calls have left
  Assets::Close();
  while (!m_Systems.empty()) m_Systems.pop_back();
}

void Engine::SetFocus(bool on) {
  if (std::exchange(s_Focus, on) != on) World::CallFocus(on);
}
bool Engine::HasFocus() { return s_Focus; }
bool Engine::StandsStill() { return s_RealTime && !s_Focus; }

void Engine::Quit() { s_Quitting = true; }
bool Engine::Quitting() { return s_Quitting; }

bool Engine::AtEnd(void (*call)()) {
  EndCalls().push_back(call);
  return true;
}

void Engine::Run(Phase phase) {
  for (size_t i = 0; i < m_Systems.size(); ++i) {
    const auto& phases = SystemKinds()[i].phases;
    if (std::find(phases.begin(), phases.end(), phase) != phases.end())
      Guard("engine", [&] { m_Systems[i]->Run(phase); });
  }
}

void Engine::Frame(float seconds) { Frames(1, seconds); }

void Engine::Picture(float seconds) {
  m_Owed = std::min(m_Owed + seconds / UsualFrame, MostFrames);
  // At 100 pictures a second each adds 0.6: the first runs one frame and leaves -0.36, the second
  // comes to 0.24 and runs none. A picture of a whole second is cut to 6 frames, and the rest is
  // forgotten.
  const int count = std::max(int(std::lround(m_Owed)), 0);
  m_Owed = (m_Owed - float(count)) * KeptDebt;
  Frames(count, UsualFrame);
}

/// Only the last is drawn; without any, the last picture again.
void Engine::Frames(int count, float seconds) {
  if (StandsStill()) {
    // Window events are still collected while the game stands still.
    Run(Phase::Events);
    count = 0;
  }
  for (int i = 0; i < count; ++i) {
    Step(seconds);
    // The last frame skips this layout because Draw begins with one.
    if (i == count - 1 || StandsStill() || Quitting()) break;
    Run(Phase::Layout);
    World::FreeDestroyed();
  }
  Draw();
  World::FreeDestroyed();
}

void Engine::Step(float seconds) {
  Time::Advance(seconds);
  Assets::RunRequests();
  Scenes::Run();
  Run(Phase::Events);
  Run(Phase::Pointers);
  Run(Phase::Keys);
  World::Start();
  while (Time::NextFixedStep()) {
    // The fixed step before may have brought new components, which must start before their first
    // hook.
    World::Start();
    World::Call(HookFixedStep);
    Run(Phase::Physics);
    Tasks::RunFixedStep();
  }
  World::Call(HookFrame);
  Tasks::Run();
  Tasks::RunDelayed();
  World::DestroyDue();
  Run(Phase::Tweens);
  Run(Phase::Trees);
  Run(Phase::Skeletons);
  World::Start();  // what this frame has brought into being is drawn in its place
  World::Call(HookLate);
}

void Engine::Draw() {
  Run(Phase::Layout);
  Run(Phase::Draw);
  Run(Phase::Widgets);
  Run(Phase::Show);
}
