#include "engine/scene/Time.h"

#include <algorithm>

namespace {

constexpr float LongestFrame = 0.1f;

struct State {
  float delta = 0;
  float realDelta = 0;
  double now = 0;
  double realNow = 0;
  int64_t frame = 0;
  float scale = 1;
  double owed = 0;  // game time that no fixed step has covered yet
  bool fixed = false;
};
State s;

}

float Time::Delta() { return s.fixed ? FixedDelta() : s.delta; }
double Time::Now() { return s.now; }
float Time::RealDelta() { return s.realDelta; }
double Time::RealNow() { return s.realNow; }
int64_t Time::Frame() { return s.frame; }
float Time::Scale() { return s.scale; }
void Time::SetScale(float scale) { s.scale = std::max(scale, 0.0f); }

void Time::Reset() { s = {}; }

void Time::Advance(float seconds) {
  s.realDelta = std::clamp(seconds, 0.0f, LongestFrame);
  s.delta = s.realDelta * s.scale;
  s.now += s.delta;
  s.realNow += s.realDelta;
  s.owed += s.delta;
  ++s.frame;
}

bool Time::NextFixedStep() {
  s.fixed = s.owed >= FixedDelta();
  if (s.fixed) s.owed -= FixedDelta();
  return s.fixed;
}

float Time::Between() { return float(s.owed / FixedDelta()); }
