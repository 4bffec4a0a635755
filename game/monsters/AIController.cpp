#include "game/monsters/AIController.h"

#include "engine/scene/Object.h"
#include "engine/tree/TreeAsset.h"
#include "game/actors/Character.h"
#include "game/core/ResourceMgr.h"

void AIController::Init(Character& owner) {
  const auto tree = ResourceMgr::Instance().Load<TreeAsset>(ResourceType::BehaviorTree, btName, "MonsterNormal");
  m_Tree = owner.Self().GetOrAdd<BehaviorTree>();
  if (!tree) return;
  m_Tree->m_RestartWhenComplete = btName != "MyPlayer";
  m_Tree->SetTree(tree, btName);
  m_Tree->Enable();
}

void AIController::resumeAI() {
  if (m_Tree) m_Tree->Enable();
}

void AIController::pauseAI(bool keepState) {
  if (m_Tree) m_Tree->Disable(keepState);
}

void AIController::sendEvent(const std::string& name) {
  if (m_Tree) m_Tree->SendEvent(name);
}
