/*
 * Moves the main camera by W, A, S and D, read straight from Input. FreeCameraKey switches this on
 * and off with the End key by adding a Flight to the camera or destroying it. While it lives,
 * Flight disables the AutoCam beside it, which would otherwise move the camera as well.
 */
#include "game/devtools/SceneCameraCtrl.h"

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/presentation/AutoCam.h"

namespace {

/// For as long as it is on a camera, that one follows nobody and the game hears no keys.
class Flight : public SceneCameraCtrl {
 public:
  void OnWake() override {
    // Makes flight equally fast in both directions.
    SpeedV = SpeedH;
    Follow(false);
    CheckKeyboardInput::Instance().AnyKeyDownCallback.Add(this, &Flight::Swallow);
  }
  void OnDestroy() override { Follow(true); }

 private:
  void Swallow(const InputMapData::KeyValue&) {}
  void Follow(bool on) const {
    if (auto* rig = Self().TryGet<AutoCam>()) rig->SetEnabled(on);
  }
};

}

COMPONENT(SceneCameraCtrl);
COMPONENT(Flight);
COMPONENT(FreeCameraKey);

void SceneCameraCtrl::OnStart() {
  if (const Camera* camera = Camera::Main()) _cameraTrans = &camera->Self();
}

void SceneCameraCtrl::OnFrame() {
  if (!_cameraTrans || Input::Typing()) return;
  const std::pair<Key, Vector3> ways[] = {
      {Key::W, {0, SpeedV, 0}}, {Key::S, {0, -SpeedV, 0}}, {Key::A, {-SpeedH, 0, 0}}, {Key::D, {SpeedH, 0, 0}}};
  // The first held key in the order W, S, A, D wins, so there is no diagonal movement. Delta makes
  // the way independent of the frame rate: at speed 5, a frame of 0.02 seconds moves the camera by
  // 0.1.
  for (const auto& [key, speed] : ways)
    if (Input::Held(key)) return _cameraTrans->SetPosition(_cameraTrans->Position() + speed * Time::Delta());
}

void FreeCameraKey::OnFrame() {
  if (!Input::WentDown(Key::End) || Input::Typing()) return;
  // The member isn't reset here, so the next press depends on it reading as empty once the flight
  // is destroyed.
  if (m_Flight)
    Object::Destroy(*m_Flight);
  else if (const Camera* camera = Camera::Main())
    m_Flight = camera->Self().Add<Flight>();
}
