/*
 * Advance moves the clock by one frame, then NextFixedStep pays off the game time owed in steps of
 * FixedDelta(), and Between gives what is left as a share of a step.
 */
#include "engine/scene/Time.h"

#include <algorithm>

namespace {

constexpr float LongestFrame = 0.1f;

struct Clock {
  float delta = 0;
  float realDelta = 0;
  double now = 0;
  double realNow = 0;
  int64_t frame = 0;
  float scale = 1;
  double owed = 0;  // game time that no fixed step has covered yet
  bool fixed = false;
};
Clock s_Clock;

}

float Time::Delta() { return s_Clock.fixed ? FixedDelta() : s_Clock.delta; }
double Time::Now() { return s_Clock.now; }
float Time::RealDelta() { return s_Clock.realDelta; }
double Time::RealNow() { return s_Clock.realNow; }
int64_t Time::Frame() { return s_Clock.frame; }
float Time::Scale() { return s_Clock.scale; }
void Time::SetScale(float scale) { s_Clock.scale = std::max(scale, 0.0f); }

void Time::Reset() { s_Clock = {}; }

void Time::Advance(float seconds) {
  // A frame of 0.5 s counts as 0.1 s, which at scale 1 brings five fixed steps, not twenty-five.
  s_Clock.realDelta = std::clamp(seconds, 0.0f, LongestFrame);
  s_Clock.delta = s_Clock.realDelta * s_Clock.scale;
  s_Clock.now += s_Clock.delta;
  s_Clock.realNow += s_Clock.realDelta;
  s_Clock.owed += s_Clock.delta;
  ++s_Clock.frame;
}

bool Time::NextFixedStep() {
  // The call that returns false also gives Delta() back its frame length, so the caller must
  // repeat until then.
  s_Clock.fixed = s_Clock.owed >= FixedDelta();
  if (s_Clock.fixed) s_Clock.owed -= FixedDelta();
  return s_Clock.fixed;
}

float Time::Between() { return float(s_Clock.owed / FixedDelta()); }
