/*
 * Two kinds of fade: by frames for a single widget, and by timed steps for a component. A step
 * fade asks its subclass for the step count and for a function that writes the alpha, then calls
 * that function until the last step.
 */
#include "game/ui/widgets/Fades.h"

#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(PageFadeInOrOut);
COMPONENT(SceneFadeInOrOut);

namespace {
constexpr float StepTime = 0.02f;
}

Task FadeEvent(Component&, bool isIn, Ref<Object> widget, float time, Callback<> callback) {
  // The count is fixed at the start and rounded up: 0.5 s at 0.2 s a frame gives 3. A zero delta
  // gives one frame and no division by zero.
  const float frames = Time::Delta() > 0 ? std::max(1.0f, std::ceil(time / Time::Delta())) : 1;
  for (float frame = 1; widget; ++frame) {
    widget->GetOrAdd<CanvasGroup>()->SetAlpha((isIn ? frame : frames - frame) / frames);
    if (frame > frames) co_return callback();
    co_await NextFrame();
  }
}

void FadeInSteps::FadeIn(Callback<> callback) { Ask(true, std::move(callback)); }

void FadeInSteps::FadeOut(Callback<> callback) {
  m_FadesOut = true;
  Ask(false, std::move(callback));
}

void FadeInSteps::Ask(bool in, Callback<> callback) {
  if (Self().ActiveInTree()) {
    Fade(in, std::move(callback));
    return;
  }
  m_ReapetEvent = std::move(callback);
  // Only one request waits; a later one replaces the callback of the earlier.
  CancelDelay(&FadeInSteps::ReapetAsk);
  Delay(0, &FadeInSteps::ReapetAsk);
}

void FadeInSteps::ReapetAsk() {
  m_FadesOut = false;
  FadeIn(std::exchange(m_ReapetEvent, {}));
}

Task FadeInSteps::Fade(bool in, Callback<> callback) {
  // In single precision, which decides how many there are.
  const float steps = Round((in ? FadeInTime : FadeOutTime) / StepTime);
  const auto setAlpha = AlphaSetter();
  for (float step = 1; step <= steps; ++step) {
    setAlpha((in ? step : steps - step) / steps);
    co_await Seconds(StepTime);
  }
  callback();
  // Cleared after the callback, so a page's FadeOut asked for inside it is still passed over.
  if (!in) m_FadesOut = false;
}

void PageFadeInOrOut::FadeOut(Callback<> callback) {
  if (!IsDoing()) FadeInSteps::FadeOut(std::move(callback));
}

/// What goes can't be touched any more.
std::function<void(float)> PageFadeInOrOut::AlphaSetter() {
  canvasGroup().m_Interactable = !m_FadesOut;
  return [this](float alpha) { canvasGroup().SetAlpha(alpha); };
}

std::function<void(float)> SceneFadeInOrOut::AlphaSetter() {
  const auto found = Self().GetAllBelow<Sprite>();
  return [sprites = std::vector<Ref<Sprite>>(found.begin(), found.end())](float alpha) {
    // A sprite may be destroyed between two steps.
    for (const auto& sprite : sprites)
      if (sprite) sprite->m_Color.a = alpha;
  };
}
