/*
 * Reports that there is no heroine and hands control requests to NotBuilt.
 */
#include "game/actors/MyPlayer.h"

#include "game/core/NotBuilt.h"

MyPlayer* MyPlayer::Instance() { return nullptr; }
void MyPlayer::HandleControler(bool) { NotBuilt(); }
