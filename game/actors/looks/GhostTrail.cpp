/*
 * Drops a frozen copy of the skeleton's pose at intervals while m_On is set, and fades each copy
 * until it can be used again. Clearing m_On stops new copies but lets the present ones fade out;
 * disabling the component destroys them.
 */
#include "game/actors/looks/GhostTrail.h"

#include "engine/render/Material.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"

COMPONENT(GhostTrail);

namespace {
constexpr float Interval = 0.05f;
}

void GhostTrail::OnLate() {
  for (auto& [figure, alpha] : m_Ghosts) {
    if (!figure || alpha <= 0) continue;
    alpha -= m_FadeSpeed * Time::Delta();
    figure->OwnMaterial().Set("_TextureAlpha", alpha);
    if (alpha <= 0) figure->Self().SetActive(false);
  }
  // It counts while the trail is off too, so after a longer break the first picture comes at once.
  m_SinceLast += Time::Delta();
  if (m_On && m_SinceLast >= Interval) Leave();
}

void GhostTrail::OnDisable() {
  for (const auto& ghost : m_Ghosts)
    if (ghost.figure) ghost.figure->Self().Destroy();
  m_Ghosts.clear();
}

GhostTrail::Ghost& GhostTrail::FreeGhost() {
  // A faded figure is used again: at a fade speed of 3 one lasts a third of a second, so about
  // seven are enough.
  for (auto& ghost : m_Ghosts)
    if (!ghost.figure || ghost.alpha <= 0) return ghost;
  return m_Ghosts.emplace_back();
}

void GhostTrail::Leave() {
  const auto* skeleton = Self().TryGet<Skeleton>();
  if (!skeleton || !skeleton->Clip()) return;
  m_SinceLast = 0;
  auto& [figure, alpha] = FreeGhost();
  if (!figure) {
    figure = Object::Create("ghost")->Add<Skeleton>();
    figure->SetData(skeleton->Data());
    // With its own time stopped, it keeps the pose that SetTrackTime gives it below.
    figure->m_TimeScale = 0;
    figure->m_Order = skeleton->m_Order - 1;
    figure->m_Apart = skeleton->m_Apart;
  }
  alpha = 1;
  figure->Self().SetActive(true);
  figure->Self().SetPosition(Self().Position());
  figure->Self().SetScale(Self().WorldScale());
  figure->Self().m_Layer = Self().m_Layer;
  figure->Play(skeleton->Clip()->name, skeleton->m_Loop);
  figure->SetTrackTime(skeleton->TrackTime());
  figure->OwnMaterial().Set("_TextureAlpha", alpha);
}
