#pragma once
#include "engine/base/Math.h"

/// Something heavy has come to rest. Whoever is in its place is put beside it, on the nearer side that has room; else
/// on top of it.
void MakeRoom(Vector2 middle, Vector2 halfSize);
