/*
 * Waits 0.1 seconds after being disabled, then takes DeadCallback out of its field and calls it.
 */
#include "game/presentation/effects/TrrigerDeadByActive.h"

#include "engine/scene/Classes.h"

COMPONENT(TrrigerDeadByActive);

namespace {

constexpr float Grace = 0.1f;

}

void TrrigerDeadByActive::OnDisable() { Delay(Grace, &TrrigerDeadByActive::DoCallback); }

void TrrigerDeadByActive::DoCallback() { std::exchange(DeadCallback, nullptr)(); }
