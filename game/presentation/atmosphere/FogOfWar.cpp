/*
 * Keeps the fog object at the x and y of a target found by name, at a fixed depth, and passes the
 * settings of a round mask to its shader. Each late update sets the fog's place in the world anew,
 * so hanging below the camera doesn't carry it away.
 */
#include "game/presentation/atmosphere/FogOfWar.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"

COMPONENT(FogOfWar);
COMPONENT(FogOfWarColorMask);

static constexpr float FogDepth = -1;

void FogOfWar::OnStart() {
  if (!_fog) return SetEnabled(false);
  FollowToTarget();
  _fog->m_Layer = Layers::Number("Parallax");
  _fog->SetParent(&Self(), Object::Keep::World);
}

void FogOfWar::FollowToTarget() {
  if (!_fog || !_fog->Active()) return;
  // A target that is gone or has another name is sought again; if the search fails, the old one
  // stays.
  if (!_target || _target->Name() != _targetName)
    if (Object* found = Object::Find(_targetName)) _target = found;
  if (_target) _fog->SetPosition({Vector2(_target->Position()), FogDepth});
}

void FogOfWarColorMask::Render(ScreenPicture& picture, Material& material) {
  material.Set("_radius", _radius);
  material.Set("_centerX", _center.x);
  material.Set("_centerY", _center.y);
  material.Set("_lerpDis", _lerpDis);
  material.Set("_alpha", _alpha);
  picture.Pass(material);
}
