/*
 * Shows the picture of a second camera on a sprite. OnStart gives that camera a texture to draw
 * into and ties it to the sprite's new material; OnLate then decides whether the camera runs, and
 * passes on which part of its picture the sprite shows.
 */
#include "game/presentation/atmosphere/GrabMirror.h"

#include <glm/vector_relational.hpp>

#include "engine/render/pictures/DrawnTexture.h"
#include "engine/scene/Classes.h"

COMPONENT(GrabMirror);

static constexpr Vector2 TextureSize{800, 600};

void GrabMirror::OnStart() {
  mRender->m_Picture = SpriteTex;
  MirrorCamera->m_Target = std::make_shared<DrawnTexture>(TextureSize);
  mRender->m_Material = m_CurMaterial = std::make_shared<Material>(MirrorShader);
  const Picture& area = AreaTex ? *AreaTex : *SpriteTex;
  m_CurMaterial->Set("_MirrorTex", MirrorCamera->m_Target);
  m_CurMaterial->Set("_AreaTex", area.texture);
  m_CurMaterial->Set("_AreaRect", Vector4(area.uv.min, area.uv.max));
}

void GrabMirror::OnLate() {
  // Without the material OnStart hasn't run, and there is nothing to set.
  if (!m_CurMaterial) return;
  const Camera* main = Camera::Main();
  const Bounds view = main ? main->WorldBounds(0) : Bounds(), mirror = mRender->WorldBounds();
  MirrorCamera->SetEnabled(all(lessThan(mirror.min, view.max)) && all(lessThan(view.min, mirror.max)));

  // The share of the camera's picture that the sprite covers. With a ratio of 0.25 on both axes,
  // Offset.x may run from 0 to 0.75 and Offset.y from -0.75 to 0. With 1.5, x may run from -0.5 to
  // 0 and y stays 0.
  const Vector2 ratio = SpriteTex->size / (MirrorCamera->m_Size * 2 * PixelsPerUnit);
  Offset.x = std::clamp(Offset.x, std::min(1 - ratio.x, 0.0f), std::max(1 - ratio.x, 0.0f));
  Offset.y = std::clamp(Offset.y, std::min(ratio.y - 1, 0.0f), 0.0f);
  m_CurMaterial->Set("_Ratio", Vector4(ratio, Offset));
  m_CurMaterial->Set("_MirAlpha", MirAlpha);
}

void GrabMirror::OnDisable() {
  if (MirrorCamera) MirrorCamera->SetEnabled(false);
}
