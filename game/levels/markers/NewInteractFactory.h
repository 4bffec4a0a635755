#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "game/levels/interactables/InteractCreateData.h"

/// Its children are the placements of a place's things (InteractBaseObject.h); content/Things has a ready one of each
/// kind. As it wakes it notes what they say, and they are gone.
///
/// A placement chooses its look by a child "Spine" with a skeleton (and "Trigger", for a second one) or by a sprite.
/// Children with edges are the thing's floors.
class NewInteractFactory : public Component {
 public:
  void OnWake() override;

  const std::vector<InteractCreateData>& GetOnStartInteraction() const { return Datas; }

 private:
  void Read(const Object& placement);

  std::vector<InteractCreateData> Datas;
};
