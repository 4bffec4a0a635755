/*
 * Registers DragArea as a component, and adds no behaviour of its own.
 */
#include "game/ui/widgets/DragArea.h"

#include "engine/scene/Classes.h"

COMPONENT(DragArea);
