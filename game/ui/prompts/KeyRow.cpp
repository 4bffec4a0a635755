#include "game/ui/prompts/KeyRow.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "game/ui/prompts/KeyPrompt.h"

COMPONENT(KeyRow);

namespace {

using Action = InputMapData::EEventFunctionType;

constexpr Action Directions[] = {Action::Up, Action::Left, Action::Down, Action::Right};  // a quarter turn apart

/// The picture of a stick doesn't say where to push it.
void AddArrow(Object& key, float degrees) {
  Object* arrow = Object::Create("Arrow", &key);
  arrow->SetRect({.position = {0, 48}, .size = {22, 16}});
  arrow->SetRotation(degrees);
  arrow->Add<Image>()->SetPicture(Assets::Load<Picture>("UI/Paper/Point"));
}

}

void KeyRow::OnWake() {
  for (const auto action : m_Actions) {
    Object* key = Object::Create(ToText(action), &Self());
    key->SetRect({});
    key->Add<Image>()->m_CatchesPointer = false;
    key->Add<KeyPrompt>()->SetAction(action);
    if (const auto turns = size_t(std::ranges::find(Directions, action) - Directions); turns < std::size(Directions))
      AddArrow(*key, 90.0f * float(turns));
  }
}
