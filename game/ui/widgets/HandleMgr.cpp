/*
 * Keeps one list current among those gathered at wake: the first that still exists and has items.
 */
#include "game/ui/widgets/HandleMgr.h"

#include "engine/scene/Classes.h"

COMPONENT(HandleMgr);

void HandleMgr::OnWake() {
  for (HandleSelect* list : Self().GetAllBelow<HandleSelect>()) m_HandleList.push_back(list);
}

void HandleMgr::OnStart() {
  if (NeedStartRefresh) Refresh();
}

void HandleMgr::ChooseFirstWithItems() {
  const auto found =
      std::ranges::find_if(m_HandleList, [](const auto& list) { return list && !list->Items().empty(); });
  // When no list has items, the earlier choice stays current and is the one refreshed.
  if (found != m_HandleList.end()) m_CurHandle = *found;
}

void HandleMgr::Refresh() {
  if (m_CurHandle) m_CurHandle->SetControl(false);
  if (m_HandleList.empty()) return;
  ChooseFirstWithItems();
  if (m_CurHandle) m_CurHandle->Reresh();
}

void HandleMgr::RefreshNotChange() {
  ChooseFirstWithItems();
  if (m_CurHandle) m_CurHandle->RefreshNotChange();
}

// Only the highlight goes; the list and its item stay current.
void HandleMgr::ClearCurSelect() {
  if (SelectControl* item = m_CurHandle ? m_CurHandle->CurSelect() : nullptr) item->SetBackActive(false);
}
