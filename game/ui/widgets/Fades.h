#pragma once
#include <functional>

#include "engine/scene/Task.h"
#include "engine/ui/Canvas.h"

/// Fades a widget with all below it, in as many frames as the time has at the present rate. It is a task of the owner.
Task FadeEvent(Component& owner, bool isIn, Ref<Object> widget, float time, Callback<> callback);

/// Fades in steps of 0.02 s. Who asks while the object is inactive gets a fade-in as soon as it is active, even for a
/// fade-out. Deactivation ends a fade without its callback.
class FadeInSteps : public Component {
 public:
  void FadeIn(Callback<> callback = {});
  virtual void FadeOut(Callback<> callback = {});

  float FadeInTime = 0.2f;
  float FadeOutTime = 0.1f;

  void Fields(auto& f) {
    f("FadeInTime", FadeInTime);
    f("FadeOutTime", FadeOutTime);
  }

 protected:
  /// The whole number of steps for so many.
  virtual float Round(float steps) const = 0;
  /// What writes the alpha during a fade that begins now.
  virtual std::function<void(float)> AlphaSetter() = 0;

  bool m_FadesOut = false;

 private:
  void Ask(bool in, Callback<> callback);
  void ReapetAsk();
  Task Fade(bool in, Callback<> callback);

  Callback<> m_ReapetEvent;  // the callback of who waits for the object
};

/// For a widget and all below it.
class PageFadeInOrOut : public FadeInSteps {
 public:
  /// During a fade-out another one is passed over, with its callback.
  void FadeOut(Callback<> callback = {}) override;
  bool IsDoing() const { return m_FadesOut; }
  CanvasGroup& canvasGroup() const { return *Self().GetOrAdd<CanvasGroup>(); }

  void OnDisable() override { m_FadesOut = false; }

 private:
  float Round(float steps) const override { return std::floor(steps); }
  std::function<void(float)> AlphaSetter() override;
};

/// For the sprites of an object in the world and of those below it.
class SceneFadeInOrOut : public FadeInSteps {
 private:
  float Round(float steps) const override { return std::ceil(steps); }
  std::function<void(float)> AlphaSetter() override;
};
