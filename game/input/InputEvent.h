#pragma once

/// Keeps something selected in the interface, also after a click on empty space.
class InputEvent {
 public:
  void Update() {}
};
