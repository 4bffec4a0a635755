/*
 * Looks the shader up when an effect is first applied, keeps the material or the failure, and lets
 * Render run only with a material.
 */
#include "engine/render/effects/PostEffect.h"

#include "engine/base/Log.h"
#include "engine/scene/files/Assets.h"

bool PostEffect::CheckResources() {
  // Either outcome is final, so a missing shader is not searched for again in each frame.
  if (m_Material || m_Missed) return !m_Missed;
  if (auto shader = Assets::Load<Shader>("Shaders/" + m_ShaderName)) m_Material.emplace(std::move(shader));
  m_Missed = !m_Material;
  if (m_Missed) Log::Warning("not find shader {}", m_ShaderName);
  return !m_Missed;
}

void PostEffect::Apply(ScreenPicture& picture) {
  if (CheckResources()) Render(picture, *m_Material);
}
