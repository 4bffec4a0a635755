#pragma once
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class Sprite;

/// The spot of shade under whoever is its parent. It stays on the ground, and fades and shrinks as they rise.
class Shadow : public Component {
 public:
  /// Gives the object one, called "Shadow(Clone)", unless it has it.
  static void Create(Object& parent);

  void OnStart() override;
  void OnFrame() override;

 private:
  void SetShadowPos();
  void SetShadowAlpha();
  void SetShadowScale();

  Ref<Sprite> m_shadowRender;
  unsigned m_Ground = 0;  // the layers that it lies on
  float m_scaleX = 1;     // for the width of who casts it
  float m_dis = 0;        // their height above the ground
  float m_OldDis = 0;     // the one that it looks like
  Vector3 m_pos{0, 0, 0};
  Vector3 m_OldPos{0, 0, 0};  // of the parent
};
