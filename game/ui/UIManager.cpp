#include "game/ui/UIManager.h"

#include "engine/scene/Object.h"

bool UIManager::Init() {
  // The root of animations that fill the screen.
  Object::Create("SpineMapRoot")->KeepAcrossScenes();
  return true;
}
