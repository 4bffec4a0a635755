#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

/// The moments of a frame at which parts of the engine work.
enum class Phase {
  Events,    // what the window, pads and pointers have to say is collected
  Pointers,  // widgets hear it
  Keys,      // components hear the keys
  Physics,   // in each fixed step
  Tweens,
  Trees,
  Skeletons,
  Layout,   // of widgets
  Draw,     // the cameras' picture
  Widgets,  // on top of it
  Show
};

/// A part of the engine with a place of its own in the frame, such as physics or drawing. Each running engine has one
/// of every registered kind; it registers itself in its .cpp:
///
///   static const bool physicsRegistered = System::Register<Physics>(Phase::Physics);
class System {
 public:
  virtual ~System() = default;
  virtual void Run(Phase phase) = 0;

  template <class T, class... Phases>
  static bool Register(Phases... phases) {
    return Register([] { return std::unique_ptr<System>(new T); }, {phases...});
  }

 private:
  friend class Engine;
  static bool Register(std::function<std::unique_ptr<System>()> make, std::vector<Phase> phases);
};

/// The engine at work: from here on there are objects, scenes and assets. One at a time.
class Engine {
 public:
  struct Options {
    std::vector<std::filesystem::path> content;  // the first that has a file wins
    std::filesystem::path user;                  // settings, saves, preferences
    uint64_t seed = 1;
    /// A player is at it: loads take as many frames as they need beside the game, and without the focus it stands
    /// still. Otherwise each load is there in exactly the next frame.
    bool realTime = false;
  };

  explicit Engine(const Options& options);
  ~Engine();

  /// One frame, in this order: the clock; loads that are complete; window events, pointers and keys; starts; fixed
  /// steps with physics and contacts; per-frame hooks; tasks, delayed calls, tweens; trees; skeletons; starts; late
  /// hooks; layout; drawing. Then what was destroyed is freed.
  void Frame(float seconds);

  /// One picture for the player, who has seen the last one for this time: as many frames of the usual length as come
  /// nearest to that, of which only the last is drawn. So the game plays alike however long its pictures take.
  void Picture(float seconds);
  static constexpr float UsualFrame = 1 / 60.0f;

  /// The player turns to another window, or back. All components hear it. In real time nothing but the window goes on
  /// meanwhile: no clock, no step, no sound.
  static void SetFocus(bool on);
  static bool HasFocus();
  static bool StandsStill();

  /// Asks the game to end after this frame.
  static void Quit();
  static bool Quitting();

  /// Calls this each time an engine ends, after its objects and before its assets go. One line beside what is to end:
  ///   static const bool shapesRegistered = Engine::AtEnd(ForgetAll);
  static bool AtEnd(void (*call)());

 private:
  void Run(Phase phase);
  void Frames(int count, float seconds);
  void Step(float seconds);
  void Draw();

  std::vector<std::unique_ptr<System>> m_Systems;
  float m_Owed = 0;  // of a usual frame: what the pictures took and no frame has covered; below 0, one came early
};
