#pragma once
#include "game/core/MonoBehaviourEx.h"
#include "game/core/NotBuilt.h"

/// A scene's music source, as it stands in the content.
class MusicControl : public MonoBehaviourEx {};

/// Plays a scene's music source.
class TickMusicControl : public MonoBehaviourEx {
 public:
  void Init(MusicControl&) { NotBuilt(); }
};
