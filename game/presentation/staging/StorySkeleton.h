#pragma once
#include <string>

#include "engine/scene/Object.h"
#include "engine/scene/Task.h"

class Skeleton;

/// Loads a template out of "Spine" below its object and plays one clip on it. The object stands from the request on, so
/// that a script can wait for it or end it while it is still on its way. It is destroyed when there is no such
/// template or clip.
class StorySkeleton : public Component {
 public:
  /// A new object of this name for one of these.
  template <class T>
  static T& Hang(const std::string& name, Object& parent) {
    parent.SetIndex(std::numeric_limits<int>::max());
    return *Object::Create(name, &parent)->Add<T>();
  }
  Task Play(std::string path, std::string clip, bool loop);

 protected:
  virtual void OnArrival(Object& figure);
  /// It holds its last pose, and no script waits for it any longer.
  virtual void OnComplete();
};

/// Stands before the camera where its template says, and goes at its end.
class ScreenSkeleton : public StorySkeleton {
 public:
  void OnWake() override;

 protected:
  void OnArrival(Object&) override {}
  void OnComplete() override { Self().Destroy(); }
};

/// Fills the screen: pages, heroine and backdrop are away as long as it lives, however it ends.
class Comic final : public ScreenSkeleton {
 public:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void OnArrival(Object& figure) override;
  /// The button that skips is away with the pages, so it shows one of its own.
  Task OfferSkip();

  Ref<Object> m_SkipPrompt;

  static inline int s_Living = 0;
  static inline bool s_WorldHidden = false;
};

/// Waits for the end of a story clip that its actor plays itself, and gives the actor its usual figure back.
class StoryClip final : public Component {
 public:
  /// Instead of the one that it waited for.
  void Await(Skeleton* figure);
  void End();

 private:
  Ref<Skeleton> m_Figure;
};
