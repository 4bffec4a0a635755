/*
 * Switches a widget between its plain and its highlighted look, through textures, tweens, colours
 * and scale. Init reads the plain colours and scale once, in OnWake or in a SetBackActive that
 * comes before it, and SetBackActive(false) puts them back.
 */
#include "game/ui/widgets/selection/SelectControl.h"

#include "engine/scene/Classes.h"
#include "game/core/Util.h"

COMPONENT(SelectControl);

/// One that was highlighted in a hidden panel stays so.
void SelectControl::OnWake() {
  if (m_bInit) return;
  HandleTextures(false);
  Init();
}

void SelectControl::Init() {
  m_bInit = true;
  // An empty place gets an entry too, so that m_BornColor and ColorObjs share their indices.
  for (const auto& graphic : ColorObjs) m_BornColor.push_back(graphic ? graphic->Color() : Color());
  m_BornScale = Self().Scale();
}

void SelectControl::SetBackActive(bool val) {
  if (!m_bInit) Init();
  HandleTextures(val);
  for (size_t i = 0; i < m_BornColor.size(); ++i)
    if (ColorObjs[i]) ColorObjs[i]->SetColor(val ? TargetColor : m_BornColor[i]);
  const Vector3 scale = val ? Vector3(Vector2(TargetScale), 1) : m_BornScale;
  if (!IsNewScale) return Self().SetScale(scale);
  for (const auto& object : ChangeSizeObjs)
    if (object) object->SetScale(scale);
}

void SelectControl::HandleTextures(bool val) {
  for (const auto& object : SelectTextures) ToolBox::SetActiveSafe(object.Get(), val);
  for (const auto& object : CloseObjs) ToolBox::SetActiveSafe(object.Get(), !val);
  for (const auto& tween : TweenAnis)
    if (tween) tween->Play(val);
}
