/*
 * Tints the skeleton below it while a hurt effect runs: PlayHurtEffect starts the fade, and each
 * update passes its present strength to the material until none is left.
 */
#include "game/actors/looks/CharacterShader.h"

#include "engine/render/Material.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/looks/GhostTrail.h"

COMPONENT(CharacterShader);

namespace {

constexpr Color Wounded{1, 0.15f, 0.2f, 0.18f};  // it lasts for seconds, so the figure has to show through

}

void CharacterShader::DoUpdate() {
  if (!m_Hurt) return;
  m_HurtFade.UpdateTime(Time::Delta());
  const float fade = m_HurtFade.GetFadePersent();
  if (auto* skeleton = Self().TryGetBelow<Skeleton>()) {
    skeleton->OwnMaterial().Set("_MaskColor", Wounded);
    skeleton->OwnMaterial().Set("_MaskFade", fade);
  }
  // Checked after the material was set, so the last update still writes the final value and no
  // tint stays behind.
  m_Hurt = fade > 0;
}

void CharacterShader::PlayHurtEffect(float stayTime, float fadeOutTime) {
  m_HurtFade.Stop();
  m_HurtFade.Set(0, fadeOutTime, stayTime, false);
  m_Hurt = true;
}

void CharacterShader::SetGhostEffect(bool enable) {
  if (auto* skeleton = Self().TryGetBelow<Skeleton>()) skeleton->Self().GetOrAdd<GhostTrail>()->m_On = enable;
}
