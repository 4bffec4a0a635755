#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "game/input/InputMapData.h"

/// The keys of several actions in a row, as a move is entered. A grid beside it lays them out.
///
///   <Grid cell="84,84"/><KeyRow actions="Down,Right,Attack"/>
class KeyRow : public Component {
 public:
  std::vector<InputMapData::EEventFunctionType> m_Actions;  // read as it wakes

  void OnWake() override;

  void Fields(auto& f) { f("actions", m_Actions); }
};
