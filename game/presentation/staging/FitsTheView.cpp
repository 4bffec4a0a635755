/*
 * Scales the x and y of the starting place and size by one factor, anew in each late step, so
 * nothing adds up.
 */
#include "game/presentation/staging/FitsTheView.h"

#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Object.h"

COMPONENT(FitsTheView);

static constexpr Vector2 HalfView{9.6f, 5.4f};

void FitsTheView::OnStart() {
  m_Position = Self().LocalPosition();
  m_Scale = Self().Scale();
}

void FitsTheView::OnLate() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const Vector2 screen = camera->PixelSize();
  // At size 5.4, 16:9 gives 1 and 4:3 gives 0.75.
  const float fit = camera->m_Size * std::min(screen.x / screen.y / HalfView.x, 1 / HalfView.y);
  Self().SetLocalPosition(m_Position * Vector3(fit, fit, 1));
  Self().SetScale(m_Scale * Vector3(fit, fit, 1));
}
