/*
 * Gives each listed action a child of its own, in list order, with an Image added first and then
 * the KeyPrompt.
 */
#include "game/ui/prompts/KeyRow.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "game/ui/prompts/KeyPrompt.h"

COMPONENT(KeyRow);

void KeyRow::OnWake() {
  for (const auto action : m_Actions) {
    Object* key = Object::Create(ToText(action), &Self());
    key->SetRect({});
    key->Add<Image>()->m_CatchesPointer = false;
    key->Add<KeyPrompt>()->SetAction(action);
  }
}
