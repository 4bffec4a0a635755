#include "game/input/InputCharacterController.h"

#include "engine/scene/Classes.h"

COMPONENT(InputCharacterController);
