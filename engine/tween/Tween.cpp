/*
 * Runs chains of timed changes, waits and calls, one round a frame. A Tween adds steps to a Chain
 * that it shares with s_Running, and Advance works through them, carrying time left over from one
 * step into the next. Stopping only sets the chain's ended flag; Run removes it from the list
 * after the round, so calls may stop and make tweens while the list is being gone through.
 */
#include "engine/tween/Tween.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"

struct Tween::Step {
  std::unique_ptr<Change> change;  // none in a wait
  Callback<> call{};
  float seconds = 0;
  Easing easing{};
  int times = 1;
  bool back = false;  // every second time
};

struct Tween::Chain {
  std::vector<Step> steps;
  size_t current = 0;
  double since = Time::Now();  // when the current step began
  bool realTime = false;
  bool begun = false;  // the current step
  bool ended = false;

  void Advance();
  bool Concerns(const void* target) const;
  std::string Name() const;  // for the log
};

/// All that run.
class Tweens : public System {
 public:
  void Run(Phase) override {
    const size_t count = s_Running.size();  // those made meanwhile begin in the next frame
    for (size_t i = 0; i < count; ++i) {
      // A call may add tweens and make s_Running move its storage. The index and the reference to
      // the chain itself outlast that.
      Tween::Chain& chain = *s_Running[i];
      try {
        chain.Advance();
      } catch (...) {
        ReportError(chain.Name());
        // The flag begun tells the two apart: Advance clears it before a call, but it is still set
        // when Begin or Set throws.
        chain.ended = chain.ended || chain.begun;  // after a failed call it goes on, a failed change would fail again
      }
    }
    std::erase_if(s_Running, [](const auto& chain) { return chain->ended; });
  }

  static inline std::vector<std::shared_ptr<Tween::Chain>> s_Running;
};

namespace {

const bool tweenRegistered =
    System::Register<Tweens>(Phase::Tweens) && Engine::AtEnd([] { Tweens::s_Running.clear(); });

/// Sums of frame times end just beside the whole numbers that the game reckons with.
constexpr double Tolerance = 1e-5;

}

void Tween::Chain::Advance() {
  const double now = realTime ? Time::RealNow() : Time::Now();
  // Several steps can finish in one frame: calls take no time, and a long frame may cover more
  // than one short step.
  while (!ended) {
    if (current == steps.size()) {
      ended = true;
      return;
    }
    const Step& step = steps[current];
    Change* change = step.change.get();
    // The whole chain ends here, with its later steps and calls.
    if (change && change->target.Gone()) {
      ended = true;
      return;
    }
    // Once per step and not per round, so all repeats start from the same value.
    if (!std::exchange(begun, true) && change) change->Begin();

    const double passed = now - since;
    const double all = double(step.seconds) * step.times;
    if (step.times == ForEver || passed + Tolerance < all) {
      if (!change) return;
      const double rounds = step.seconds > 0 ? passed / step.seconds : 1;
      const double round = std::min(std::floor(rounds), step.times == ForEver ? rounds : step.times - 1.0);
      const auto time = float(rounds - round);
      // Odd rounds run backwards. With 2 seconds a way, 2.5 seconds passed make 1.25 rounds: round
      // 1, time 0.25, and the easing is asked for 0.75.
      change->Set(step.easing.At(step.back && std::fmod(round, 2) == 1 ? 1 - time : time));
      return;
    }
    // An even number of ways ends where it started, so BackAndForth(2) finishes with At(0).
    if (change) change->Set(step.easing.At(step.back && step.times % 2 == 0 ? 0 : 1));
    // Moves on by the planned length and not to now, so no time is lost: if a step of 1 second is
    // found done after 1.02, the next has already run for 0.02.
    since += all;
    begun = false;
    // Taken out and counted as done before it runs. The call may add steps, which can move the
    // vector's storage, and if it throws the chain goes on behind it.
    const Callback<> call = std::move(steps[current++].call);
    if (call) call();
  }
}

bool Tween::Chain::Concerns(const void* target) const {
  // Looks at past and coming steps too. A gone target is left out, since a new object may have got
  // its address.
  return !ended && std::any_of(steps.begin(), steps.end(), [=](const Step& step) {
    return step.change && step.change->target.Object() == target && !step.change->target.Gone();
  });
}

std::string Tween::Chain::Name() const {
  for (const Step& step : steps)
    if (step.change && !step.change->target.Gone()) return "tween of " + step.change->Name();
  return "tween";
}

auto Tween::Open() -> Chain& {
  // While the chain runs, new steps join its end; after that, the same Tween begins a new chain.
  if (!Playing()) Tweens::s_Running.push_back(m_Chain = std::make_shared<Chain>());
  return *m_Chain;
}

Tween& Tween::Add(std::unique_ptr<Change> change, float seconds, const Easing& easing) {
  Open().steps.push_back({std::move(change), {}, std::max(0.0f, seconds), easing});
  return *this;
}

Tween& Tween::Add(Callback<> call) {
  Open().steps.push_back({nullptr, std::move(call)});
  return *this;
}

Tween& Tween::Repeat(int times) {
  // Applies to the step added last, so there must be one.
  Open().steps.back().times = times;
  return *this;
}

Tween& Tween::BackAndForth(int times) {
  Open().steps.back().back = true;
  return Repeat(times);
}

Tween& Tween::RealTime() {
  Open().realTime = true;
  // The start is taken again from the other clock, because Advance subtracts it from that clock's
  // time.
  m_Chain->since = Time::RealNow();
  return *this;
}

bool Tween::Playing() const { return m_Chain && !m_Chain->ended; }
void Tween::Stop() {
  if (m_Chain) m_Chain->ended = true;
}

void Tween::StopAll(const void* target) {
  for (const auto& chain : Tweens::s_Running)
    if (chain->Concerns(target)) chain->ended = true;
}

void Tween::Rewind(const void* target) {
  // The newest first, so that the oldest one's start remains.
  for (size_t i = Tweens::s_Running.size(); i-- > 0;) {
    Chain& chain = *Tweens::s_Running[i];
    if (!chain.Concerns(target)) continue;
    chain.ended = true;
    // Only the running step goes back; what earlier steps of the chain did remains. While begun is
    // set, current is a valid index, so it is tested first.
    if (chain.begun && chain.steps[chain.current].change) chain.steps[chain.current].change->Set(0);
  }
}

// --- what objects can do

Tween& Tween::Move(Object* object, Vector3 to, float seconds, const Easing& easing) {
  return To(object, &Object::Position, &Object::SetPosition, to, seconds, easing);
}
Tween& Tween::MoveLocal(Object* object, Vector3 to, float seconds, const Easing& easing) {
  return To(object, &Object::LocalPosition, &Object::SetLocalPosition, to, seconds, easing);
}
Tween& Tween::MoveAnchored(Object* widget, Vector2 to, float seconds, const Easing& easing) {
  return To(widget, &Object::AnchoredPosition, &Object::SetAnchoredPosition, to, seconds, easing);
}
Tween& Tween::Turn(Object* object, float degrees, float seconds, const Easing& easing) {
  // Starts from the equal angle that is at most 180 degrees from the goal. From 350 to 10 the
  // remainder of 340 is -20, so it turns from -10 up to 10.
  auto nearest = [degrees](Object& o) { return degrees + std::remainder(o.Rotation() - degrees, 360.0f); };
  return To(object, nearest, &Object::SetRotation, degrees, seconds, easing);
}
Tween& Tween::TurnLocal(Object* object, Vector3 degrees, float seconds, const Easing& easing) {
  return To(object, &Object::LocalRotation, &Object::SetLocalRotation, degrees, seconds, easing);
}
Tween& Tween::Scale(Object* object, Vector3 to, float seconds, const Easing& easing) {
  return To(object, &Object::Scale, &Object::SetScale, to, seconds, easing);
}
