#pragma once
#include <cstdint>

/// The game's clock. It stands still between two frames.
class Time {
 public:
  /// What this frame adds to the game's time; inside a fixed step, the step's length.
  static float Delta();
  static float FixedDelta() { return 0.02f; }
  /// The game's time since the start. Slow motion and pauses stretch it.
  static double Now();

  /// The same without the time scale. A frame never counts as more than 0.1 s here either.
  static float RealDelta();
  static double RealNow();

  static int64_t Frame();

  static float Scale();
  static void SetScale(float scale);

 private:
  friend class Engine;
  static void Reset();
  static void Advance(float seconds);
  /// Lets the fixed steps run that are due: true once for each, with Delta() as the step's length.
  static bool NextFixedStep();
  /// How far the game's time is between the last two fixed steps, 0 to 1.
  friend class Motion;
  static float Between();
};
