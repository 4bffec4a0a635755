#pragma once
#include <memory>

#include "game/core/Manager.h"
#include "game/input/InputListener.h"

class Object;

/// Keys, pads and touches, as the listeners hear them.
class CheckKeyboardInput : public GameMgrBase<CheckKeyboardInput> {
 public:
  enum class DeviesType { PC, XBOX, XBOXONE, PS, BeTop, Other };

  /// A new listener, switched off, for a page, a component or nobody.
  std::shared_ptr<InputListener> AddInputListener(Object*) { return std::make_shared<InputListener>(); }
  void RemoveListener(const std::shared_ptr<InputListener>&) {}

  /// The kind of device that the player uses.
  DeviesType CurDeviesType() const { return DeviesType::PC; }
};
