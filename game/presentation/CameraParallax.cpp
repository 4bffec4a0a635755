/*
 * Layers three cameras into one picture, and separately gives a camera a texture to draw into.
 * InitCameras fixes what stays the same; UpdateCameras then follows the main camera's distance and
 * size.
 */
#include "game/presentation/CameraParallax.h"

#include "engine/render/pictures/DrawnTexture.h"
#include "engine/scene/Classes.h"

COMPONENT(CameraParallax);
COMPONENT(CameraToSprite);

void CameraParallax::InitCameras() {
  float depth = -2;
  // A missing camera still uses up its number, so far, main and near keep -2, -1 and 0.
  for (Camera* camera : {farCamera.Get(), mainCamera.Get(), nearCamera.Get()}) {
    const float own = depth++;
    if (!camera) continue;
    camera->m_Depth = own;
    camera->m_Clears = camera == farCamera.Get();
    camera->m_Orthographic = camera == mainCamera.Get();
    if (camera->m_Orthographic) continue;
    camera->Self().SetLocalPosition({0, 0, 0});
    camera->Self().SetLocalRotation({0, 0, 0});
    camera->Self().SetScale({1, 1, 1});
  }
}

void CameraParallax::UpdateCameras() {
  if (!mainCamera || !farCamera || !nearCamera) return;
  const float distance = std::abs(mainCamera->Self().Position().z);
  farCamera->m_Near = nearCamera->m_Far = distance;
  farCamera->m_Far = mainCamera->m_Far;
  nearCamera->m_Near = mainCamera->m_Near;
  // With size 5.4 at distance 10 this is 2 * atan(0.54), about 57 degrees.
  farCamera->m_FieldOfView = nearCamera->m_FieldOfView = Degrees(2 * std::atan2(mainCamera->m_Size, distance));
}

void CameraToSprite::OnWake() {
  m_Texture2D = Self().Get<Camera>().m_Target = std::make_shared<DrawnTexture>(Vector2(TexWidth, TexHeight));
}
