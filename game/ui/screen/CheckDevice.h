#pragma once
#include <string>

#include "game/core/Singleton.h"

/// What the game runs on.
class CheckDevice : public Singleton<CheckDevice> {
 public:
  CheckDevice();
  /// A tablet, by the name of its model.
  bool IsPad() const;

  std::string m_Model;
  bool m_HasDesktop;  // where the game can be a window
};
