#pragma once
#include <string>

#include "game/levels/interactables/InteractiveItem.h"

/// A region of a level part that runs scripts. There is none yet.
class Trigger : public InteractiveItem {
 public:
  std::string EnterMsg;
};
