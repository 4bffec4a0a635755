#include "game/presentation/audio/TickMusicControl.h"

#include "engine/scene/Classes.h"

COMPONENT(MusicControl);
COMPONENT(TickMusicControl);
