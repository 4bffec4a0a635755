/*
 * Answers what of the world lies behind a box, and how high a box must go to cover no key sign.
 * Behind turns a box of the canvas into one of the world and hands it to Within, which tests the
 * sights from the most urgent on and stops at the least one asked for. Key signs are measured by
 * BoundsOf over all their renderers.
 */
#include "game/ui/screen/Sights.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/ui/UIManager.h"
#include "game/ui/prompts/KeyPrompt.h"
#include "game/ui/screen/ScreenRoom.h"

namespace {

constexpr float Smallest = 0.05f;  // of the world: a star that isn't there has no size

/// Beside a picture of the world that tells the way.
class Signpost : public Component {
 public:
  // Holds the renderers of enabled signposts: each enters its own on enable and takes it out on
  // disable.
  static inline std::vector<const Renderer*> s_Pictures;

  void OnEnable() override { s_Pictures.push_back(&Self().Get<Renderer>()); }
  void OnDisable() override { std::erase(s_Pictures, &Self().Get<Renderer>()); }
};
COMPONENT(Signpost);

/// With the board on which it stands, and all else there.
Bounds SignOf(const KeyPrompt& key) {
  const Object* sign = key.Self().Parent();
  return Sights::BoundsOf(sign ? *sign : key.Self());
}

}

Bounds Sights::BoundsOf(const Object& sign) {
  // Starts inside out, so the first part that counts sets both corners. If none does, min stays
  // above max and the empty box is returned.
  Bounds all{Vector2(1e6f), Vector2(-1e6f)};
  for (const Renderer* part : sign.GetAllBelow<Renderer>()) {
    const Bounds own = part->WorldBounds();
    if (std::min(own.Size().x, own.Size().y) < Smallest) continue;
    all = {glm::min(all.min, own.min), glm::max(all.max, own.max)};
  }
  return all.min.x < all.max.x ? all : Bounds{};
}

bool Sights::Within(const Bounds& world, Sight least, unsigned butLayers) {
  // Asks for a size first, as a star or sign without one hides nothing.
  const auto hides = [&](const Bounds& sight) {
    return std::min(sight.Size().x, sight.Size().y) >= Smallest && Overlap(world, sight);
  };
  for (const auto& enemy : EnemyMgr::Instance().Enemies())
    if (enemy.monster && hides(enemy.monster->Star())) return true;
  if (least == Sight::Star) return false;

  if (std::ranges::any_of(KeyPrompt::InTheWorld(), [&](const KeyPrompt* key) { return hides(SignOf(*key)); }))
    return true;
  if (least == Sight::Key) return false;

  unsigned layers = Layers::Mask({"Player", "Monster"});
  // Usable things count only for Sight::Thing; butLayers is then taken from the whole mask, so it
  // can also leave out figures.
  if (least == Sight::Thing) layers |= Layers::Mask({"InteractiveEvent", "InteractiveFloor"});
  if (!Physics::Box(world.Center(), world.Size(), layers & ~butLayers).empty()) return true;
  return least == Sight::Thing &&
         std::ranges::any_of(Signpost::s_Pictures, [&](const Renderer* post) { return hides(post->WorldBounds()); });
}

/// Behind the menu nothing of the world can be seen anyway.
bool Sights::Behind(const Bounds& box, Sight least, unsigned butLayers) {
  const Camera* camera = Camera::Main();
  if (!camera || !UIManager::Instance().IsShown(UIPage::MainPage)) return false;
  // Canvas units times the scale give pixels, which the camera needs.
  const float scale = Canvas::Scale();
  return Within({camera->PixelsToWorld(box.min * scale), camera->PixelsToWorld(box.max * scale)}, least, butLayers);
}

float Sights::OverKeys(Bounds box) {
  const Camera* camera = Camera::Main();
  if (!camera) return box.min.y;
  const float height = box.Size().y, scale = Canvas::Scale();
  for (const KeyPrompt* key : KeyPrompt::InTheWorld()) {
    const Bounds world = SignOf(*key);
    const Bounds sign{camera->WorldToPixels(Vector3(world.min, 0)) / scale,
                      camera->WorldToPixels(Vector3(world.max, 0)) / scale};
    // The box keeps its height and moves onto the sign's upper edge: 100 to 140 over a sign that
    // ends at 130 becomes 130 to 170.
    if (world.Size().x > 0 && Overlap(box, sign)) box = {{box.min.x, sign.max.y}, {box.max.x, sign.max.y + height}};
  }
  return box.min.y;
}
