/*
 * Makes MusicControl and TickMusicControl known to the engine as components.
 */
#include "game/presentation/TickMusicControl.h"

#include "engine/scene/Classes.h"

COMPONENT(MusicControl);
COMPONENT(TickMusicControl);
