/*
 * Gathers the lists below a panel when it wakes and keeps one of them current. A refresh moves
 * that role to the first list with items and has it begin again.
 */
#include "game/ui/widgets/selection/HandleMgr.h"

#include "engine/scene/Classes.h"

COMPONENT(HandleMgr);

/// By the objects' own flags, since those below wake later.
void HandleMgr::Collect(const Object& object) {
  if (auto* list = object.TryGet<HandleSelect>()) m_HandleList.push_back(list);
  // An inactive child is left out with everything below it.
  for (const Object* child : object.Children())
    if (child->Active()) Collect(*child);
}

void HandleMgr::OnStart() {
  if (NeedStartRefresh) Refresh();
}

void HandleMgr::ChooseFirstWithItems() {
  const auto found =
      std::ranges::find_if(m_HandleList, [](const auto& list) { return list && !list->Items().empty(); });
  if (found != m_HandleList.end()) m_CurHandle = *found;
}

void HandleMgr::Refresh() {
  // The highlight goes first, since another list may become current below.
  if (m_CurHandle) m_CurHandle->SetControl(false);
  if (m_HandleList.empty()) return;
  ChooseFirstWithItems();
  if (m_CurHandle) m_CurHandle->Reresh();
}

void HandleMgr::RefreshNotChange() {
  ChooseFirstWithItems();
  if (m_CurHandle) m_CurHandle->RefreshNotChange();
}

void HandleMgr::ClearCurSelect() {
  if (SelectControl* item = m_CurHandle ? m_CurHandle->CurSelect() : nullptr) item->SetBackActive(false);
}
