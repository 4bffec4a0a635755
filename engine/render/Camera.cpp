/*
 * Turns a camera's place and lens into matrices and converts between world, view and pixels. Place
 * gives the position and directions, Reach the half extents seen at a distance, and the
 * conversions are built on these two. Cameras enter a common list when constructed and leave it
 * when destroyed; Main searches that list.
 */
#include "engine/render/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/Renderer.h"
#include "engine/render/pictures/DrawnTexture.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/window/Window.h"

COMPONENT(Camera);

bool FromText(std::string_view text, LayerSet& layers) {
  constexpr std::string_view allBut = "all but ";
  const bool without = text.starts_with(allBut);
  if (without) text.remove_prefix(allBut.size());
  unsigned bits = 0;
  for (const auto name : Split(text, ',')) {
    const int number = Layers::Number(Trim(name));
    // An unknown name fails the whole text and leaves layers untouched.
    if (number < 0) return false;
    bits |= 1u << number;
  }
  layers.bits = without ? ~bits : bits;
  return true;
}

Camera::Camera() { All().push_back(this); }
Camera::~Camera() { std::erase(All(), this); }

std::vector<Camera*>& Camera::All() {
  static std::vector<Camera*> all;
  return all;
}

Camera* Camera::Main() {
  // If several cameras qualify, the one constructed first wins.
  for (Camera* camera : All())
    if (camera->m_Main && camera->IsOn()) return camera;
  return nullptr;
}

// Without the scale of the objects above it, which would change what it sees.
Matrix Camera::Place() const {
  Matrix place = Self().ToWorld();
  for (int i = 0; i < 3; ++i) place[i] = glm::normalize(place[i]);
  return place;
}

// How far it sees to the right and up, this far away.
Vector2 Camera::Reach(float distance) const {
  const float up = m_Orthographic ? m_Size : distance * std::tan(Radians(m_FieldOfView / 2));
  const Vector2 pixels = PixelSize();
  // A size of 5.4 on 1920 by 1080 pixels reaches 9.6 to the side.
  return {up * pixels.x / pixels.y, up};
}

Vector2 Camera::PixelSize() const { return m_Target ? m_Target->Size() : Window::Size(); }

Matrix Camera::ToScreen() const {
  // The frustum takes its extents at the near plane, so the reach is measured there.
  const Vector2 reach = Reach(m_Near);
  const Matrix projection = m_Orthographic ? glm::orthoLH_NO(-reach.x, reach.x, -reach.y, reach.y, m_Near, m_Far)
                                           : glm::frustumLH_NO(-reach.x, reach.x, -reach.y, reach.y, m_Near, m_Far);
  return projection * glm::inverse(Place());
}

Bounds Camera::WorldBounds(float z) const {
  const Matrix place = Place();
  const Vector2 reach = Reach(z - place[3].z);
  return BoundsOf(place, {-reach, reach});
}

Vector2 Camera::WorldToView(Vector3 world) const {
  const Vector4 place = ToScreen() * Vector4(world, 1);
  // Dividing by w brings perspective in; then -1 to 1 becomes 0 to 1.
  return Vector2(place) / place.w * 0.5f + 0.5f;
}

Vector2 Camera::WorldToPixels(Vector3 world) const { return WorldToView(world) * PixelSize(); }

Vector2 Camera::PixelsToWorld(Vector2 pixels, float z) const {
  const Matrix place = Place();
  // Pixels become -1 to 1 and are scaled by the reach at that depth, so the middle pixel gives 0,
  // the camera's own axis.
  const Vector2 onView = (pixels / PixelSize() * 2.0f - 1.0f) * Reach(z - place[3].z);
  return Vector2(place * Vector4(onView, 0, 1));
}
