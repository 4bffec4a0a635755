#pragma once
#include <memory>
#include <vector>

#include "engine/render/Batch.h"
#include "engine/render/effects/ScreenEffect.h"
#include "engine/scene/Engine.h"

class Camera;
class Renderer;

/// Draws what the cameras see: first those that draw into a texture of their own, then the others above each other,
/// with the effects that stand beside them.
class Drawing final : public System {
 public:
  Drawing();
  void Run(Phase phase) override;

  /// What the last picture cost, with its effects and widgets.
  static Batch::Counts Counts();

 private:
  void Draw(const Camera& camera, const DrawnTexture* target);

  /// Something that a camera sees.
  struct Seen {
    int order;
    float distance;
    uint32_t created;
    Renderer* renderer;
  };
  std::vector<Seen> m_Seen;
  Batch m_Batch;
  ScreenPicture m_Picture;
};
