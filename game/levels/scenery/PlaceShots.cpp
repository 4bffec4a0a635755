/*
 * Runs the game without a window from the Launch scene until the heroine should have arrived,
 * settles the spots, and only then opens an offscreen window to picture her at each of them. A
 * missing place or an unreadable text thus ends the run before there is a window to close.
 */
#include "game/levels/scenery/PlaceShots.h"

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scenes.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/story/guides/GameGuideMgr.h"

namespace {

// At 60 a second, twelve seconds of game time.
constexpr int FramesToArrive = 720;  // through the loading, the transition and a level's title
constexpr float ScreenStep = 17, FromTheEnds = 6;

/// On the uppermost floor of each screen.
PointList EveryScreen(const Bounds& edge) {
  PointList spots;
  // Rounds the number of steps up, so that none is longer than ScreenStep: a place 100 wide leaves
  // 88, which makes 6 steps of about 14.7, and 7 spots.
  const float way = edge.Size().x - 2 * FromTheEnds, steps = std::ceil(way / ScreenStep);
  for (float step = 0; step <= steps; ++step) {
    const Vector2 above(edge.min.x + FromTheEnds + way * step / steps, edge.max.y);
    const RayHit floor = Physics::Ray(above, {0, -1}, edge.Size().y, Layers::Mask({"Floor"}));
    spots.push_back(floor ? floor.point : Vector2(above.x, edge.min.y + 3));
  }
  return spots;
}

}

bool ShootPlace(Engine& engine, std::string_view spots, Vector2 size, const std::filesystem::path& file) {
  Scenes::Load("Launch");
  for (int frame = 0; frame < FramesToArrive; ++frame) {
    engine.Frame(1 / 60.0f);
    if (MyPlayer::Instance()) GameGuideMgr::Instance().CutShort();  // it would lie over every picture
  }
  const Object* place = MyPlayer::Instance() ? LevelMgr::Instance().CurPartObj() : nullptr;
  PointList points;
  if (!place || (spots != "all" && !FromText(spots, points))) {
    Log::Error("there is no place with the spots {}", spots);
    return false;
  }
  // With "all" no text was read, and the empty list asks for every screen.
  if (points.empty()) points = EveryScreen(place->Child("SceneRoot/Collider/Edge").Get<EdgeCollider>().WorldBounds());

  if (!Window::Open({.title = "", .size = size, .offscreen = true})) return false;
  CameraMgr::Instance().InitCamera();
  Engine::Quit();  // from now on the window keeps each picture
  bool saved = true;
  for (size_t i = 0; i < points.size() && saved; ++i) {
    // The camera is set after she has moved, and the frame of length zero lets no time pass, so
    // she is still at the spot in the picture.
    MyPlayer::Instance()->SetPostion({points[i], 0});
    CameraMgr::Instance().SetPosToTarget();
    engine.Frame(0);
    saved = Window::SaveLastPicture(file.parent_path() / fmt::format("{}-{}.png", file.stem().string(), i + 1));
  }
  Window::Close();
  return saved;
}
