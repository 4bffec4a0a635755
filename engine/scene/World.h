#pragma once
#include <vector>

#include "engine/scene/Component.h"

/// What is alive: the objects without parents, and who is called at which moment. The engine's own business; the game
/// uses Object and Scenes.
class World {
 public:
  static void Open();
  /// Ends everything that lives, with its hooks.
  static void Close();

  /// Starts all that is switched on and has not started, and what that brings into being.
  static void Start();
  static void Call(Hook hook);
  static void CallKey(Key key);
  static void CallFocus(bool focus);
  static void CallQuit();

  /// Destroys what was to be destroyed by now.
  static void DestroyDue();
  /// Frees what was destroyed in this frame.
  static void FreeDestroyed();
  /// Destroys all that is not kept across scenes.
  static void Clear();

 private:
  friend class Object;
  friend class Component;

  static void Add(Component& component);     // to the start pass
  static void Remove(Component& component);  // from every list, and frees it at the frame's end
};
