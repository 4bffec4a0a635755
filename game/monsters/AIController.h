#pragma once
#include <string>

#include "engine/tree/BehaviorTree.h"

class Character;

/// Drives a character's behaviour tree.
class AIController {
 public:
  explicit AIController(std::string name) : btName(std::move(name)) {}

  /// Loads the tree and lets it run. The heroine's ends once it is through; a monster's begins again.
  void Init(Character& owner);
  void resumeAI();
  /// Stands still, and goes on later where it was or from its root.
  void pauseAI(bool keepState);
  void sendEvent(const std::string& name);

 private:
  std::string btName;
  Ref<BehaviorTree> m_Tree;
};
