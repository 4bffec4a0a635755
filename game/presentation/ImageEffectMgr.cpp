/*
 * Plays effects over the whole picture as components on the camera that draws last. Apart from
 * motion blur, which is merely switched on and off, a Play method has Restart find or add its
 * component, stop it and enable it, and then hands over strength and times. Bloom, contrast and
 * invert must first pass MayFlash, which remembers the last three flashes it granted. MyTest
 * drives the same methods from the function keys.
 */
#include "game/presentation/ImageEffectMgr.h"

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/render/Camera.h"
#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/looks/CharacterShader.h"
#include "game/core/MacroDetermine.h"
#include "game/core/SingletonMaking.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/screen/Blurs.h"
#include "game/presentation/screen/ColorFades.h"

SINGLETON(ImageEffectMgr);

namespace {

/// Begins the effect anew. None without a camera.
template <class T>
T* Restart() {
  Object* camera = ImageEffectMgr::EffectCamera();
  if (!camera) return nullptr;
  T* effect = camera->GetOrAdd<T>();
  // Stopped before it is enabled, so that an effect still under way starts over instead of going
  // on.
  effect->Stop();
  effect->SetEnabled(true);
  return effect;
}

// The member pointer says which field holds the strength, so effects that name it differently can
// share this. A test returns only after the restart, and so replays the effect with the values it
// already has.
template <class T>
void Play(float T::*field, float strength, float fadeInTime, float keepTime, float fadeOutTime, bool bTest) {
  T* effect = Restart<T>();
  if (!effect || bTest) return;
  effect->*field = strength;
  effect->SetTimes(fadeInTime, keepTime, fadeOutTime);
}

}

bool ImageEffectMgr::MayFlash() {
  const double now = Time::RealNow();
  // Another effect in the same frame reads the same time as the newest entry, and takes up no
  // further place.
  if (now == m_Flashes.back()) return true;
  // The front is the oldest of the last three granted. With 0, 0.3 and 0.6 stored, 0.9 is refused
  // and not recorded; 1.1 is granted and leaves 0.3, 0.6 and 1.1. The initial minus infinity lets
  // the first three through.
  if (now - m_Flashes.front() <= 1) return false;
  m_Flashes = {m_Flashes[1], m_Flashes[2], now};
  return true;
}

Object* ImageEffectMgr::EffectCamera() {
  const Camera* main = Camera::Main();
  if (!main) return nullptr;
  Object* near = main->Self().TryChild("Near Camera");
  return near ? near : &main->Self();
}

void ImageEffectMgr::PlayRadialBlur(float centerX, float centerY, float keepDist, float SampleDist, float SampleStrenth,
                                    float fadeInTime, float keepTime, float fadeOutTime, bool bTest) {
  auto* blur = Restart<MyRadialBlur>();
  if (!blur) return;
  // The centre is set even in a test, so that F1 can place the blur on the heroine.
  blur->SampleCenterX = centerX;
  blur->SampleCenterY = centerY;
  if (bTest) return;
  blur->SampleKeepDist = keepDist;
  blur->SampleDist = SampleDist;
  blur->SampleStrength = SampleStrenth;
  blur->SetTimes(fadeInTime, keepTime, fadeOutTime);
}

void ImageEffectMgr::PlayStunBlur(float centerX, float centerY, float SampleStrenth, float fadeInTime, float keepTime,
                                  float fadeOutTime, bool bTest) {
  auto* blur = Restart<MyStunBlur>();
  if (!blur) return;
  blur->SampleCenterX = centerX;
  blur->SampleCenterY = centerY;
  if (bTest) return;
  blur->SampleStrength = SampleStrenth;
  blur->SetTimes(fadeInTime, keepTime, fadeOutTime);
}

void ImageEffectMgr::PlayBloom(float strength, float fadeInTime, float keepTime, float fadeOutTime, bool bTest) {
  // Asked before the restart, so that a refused flash leaves a bloom already playing untouched.
  if (MayFlash()) Play(&MyBloomFadeInOut::Strength, strength, fadeInTime, keepTime, fadeOutTime, bTest);
}

void ImageEffectMgr::PlayContrast(float strength, float fadeInTime, float keepTime, float fadeOutTime, bool bTest) {
  if (MayFlash()) Play(&MyContrastImageEffect::Strength, strength, fadeInTime, keepTime, fadeOutTime, bTest);
}

void ImageEffectMgr::PlayeSaturation(float value, float fadeInTime, float keepTime, float fadeOutTime, bool bTest) {
  Play(&MySaturation::Saturation, value, fadeInTime, keepTime, fadeOutTime, bTest);
}

void ImageEffectMgr::PlayeGrayscale(float keepTime, bool bTest) {
  if (auto* gray = Restart<MyGrayscale>(); gray && !bTest) gray->KeepTime = keepTime;
}

void ImageEffectMgr::PlayInvert(float keepTime, bool bTest) {
  if (!MayFlash()) return;
  if (auto* invert = Restart<MyInvert>(); invert && !bTest) invert->KeepTime = keepTime;
}

void ImageEffectMgr::PlayeMotionBlur(bool isOn, float strength) {
  Object* camera = EffectCamera();
  if (!camera) return;
  auto* blur = camera->GetOrAdd<MotionBlurEffect>();
  // Switching off leaves the last amount in place.
  if (isOn) blur->m_BlurAmount = strength;
  blur->SetEnabled(isOn);
}

void ImageEffectMgr::StopAll() {
  CameraMgr::Instance().StopDarkCorner();
  const Object* camera = EffectCamera();
  if (!camera) return;
  for (IMyImageEffect* effect : camera->GetAll<IMyImageEffect>()) effect->Stop();
  // Looked up without adding, since a camera that has no motion blur needs none to switch off.
  if (auto* blur = camera->TryGet<MotionBlurEffect>()) blur->SetEnabled(false);
}

void ImageEffectMgr::MyTest() {
  if (!MacroDetermine::OpenTest) return;
  const MyPlayer* heroine = MyPlayer::Instance();
  CharacterShader* look = heroine ? heroine->CharShader.Get() : nullptr;
  if (Input::WentDown(Key::F1)) {
    if (!heroine || !Camera::Main()) return;
    const Vector2 center = Camera::Main()->WorldToView(heroine->Postion() + Vector3(0, 1.5f, 0));
    PlayRadialBlur(center.x, center.y, 0, 2, 2, 0.5f, 0.5f, 0.5f, true);
  } else if (Input::WentDown(Key::F2)) {
    // These zeros are never stored, for a test returns before that.
    PlayBloom(0, 0, 0, 0, true);
  } else if (Input::WentDown(Key::F3)) {
    PlayContrast(0, 0, 0, 0, true);
  } else if (Input::WentDown(Key::F4)) {
    PlayeGrayscale(0, true);
  } else if (Input::WentDown(Key::F5)) {
    PlayeSaturation(0, 0, 0, 0, true);
  } else if (Input::WentDown(Key::F6)) {
    // Motion blur has no test mode, so 0.9 really becomes its amount.
    PlayeMotionBlur(true, 0.9f);
  } else if (Input::WentDown(Key::F7)) {
    PlayeMotionBlur(false, 0.9f);
  } else if (Input::WentDown(Key::F8)) {
    PlayInvert(0, true);
  } else if (Input::WentDown(Key::F9)) {
    PlayStunBlur(0, 0, 0, 0, 0, 0, true);
  } else if (Input::WentDown(Key::F10)) {
    if (look) look->PlayHurtEffect(5, 3);
  } else if (Input::WentDown(Key::F11)) {
    testSetGhost = !testSetGhost;
    if (look) look->SetGhostEffect(testSetGhost);
  } else if (Input::WentDown(Key::F12)) {
    StopAll();
  }
}
