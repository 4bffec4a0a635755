/*
 * Puts the actors that Point makes on the "Trigger" layer.
 */
#include "game/levels/interactables/Point.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"

COMPONENT(Point);

int Point::GetLayer() const { return Layers::Number("Trigger"); }
