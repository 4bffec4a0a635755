#pragma once
#include <string>

#include "engine/scene/Object.h"

class RawImage;

/// A stage far from every level, whose camera sees the layer "UI", and the widget of a page that shows its picture. It
/// is destroyed with this object, and so is everybody on it.
class Stage {
 public:
  /// The panel has the raw image "animationVedio" for the picture, and a still "animation" that gives way to it.
  Stage(const std::string& templatePath, const Object& panel);
  ~Stage();
  Stage(const Stage&) = delete;

  /// It lasts as long as its scene, unless it is kept.
  bool Stands() const { return bool(m_Root); }
  Object& Root() const { return *m_Root; }
  Vector3 BornPoint() const { return m_Root->Child("BornPoint").Position(); }
  /// A hidden one draws nothing new.
  void Show(bool shown) const;
  /// Hands the camera's picture to the widget.
  void Update() const;

  /// Lets the camera see this object and all below it.
  static void PutInSight(Object& object);

 private:
  Ref<Object> m_Root;
  Ref<RawImage> m_AnimationVedio;
};
