/*
 * Keeps the picture of an action's key up to date on its object, as an Image, a Sprite or both. It
 * listens for changed prompts while it is enabled, and clears the picture when touch is in hand
 * unless m_ForTouch is set.
 */
#include "game/ui/prompts/KeyPrompt.h"

#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

COMPONENT(KeyPrompt);

void KeyPrompt::SetAction(InputMapData::EEventFunctionType action) {
  m_Action = action;
  Refresh();
}

void KeyPrompt::OnEnable() {
  CheckKeyboardInput::Instance().PromptsChanged.Add(this, &KeyPrompt::Refresh);
  if (Self().TryGet<Sprite>()) s_InTheWorld.push_back(this);
  // Changes while it was disabled went unheard.
  Refresh();
}

void KeyPrompt::OnDisable() {
  CheckKeyboardInput::Instance().PromptsChanged.Remove(this, &KeyPrompt::Refresh);
  std::erase(s_InTheWorld, this);
}

void KeyPrompt::Refresh() {
  const bool shown = m_ForTouch || CheckKeyboardInput::Instance().InHand() != CheckKeyboardInput::Hand::Touch;
  const auto picture = shown ? AdjustOperateMgr::GetSpriteNameByKeyEvent({m_Action}) : nullptr;
  if (auto* image = Self().TryGet<Image>()) image->SetPicture(picture);
  if (auto* sprite = Self().TryGet<Sprite>()) sprite->m_Picture = picture;
}
