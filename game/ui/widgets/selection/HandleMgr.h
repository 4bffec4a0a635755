#pragma once
#include "game/ui/widgets/selection/HandleSelect.h"

/// The lists of one panel, of which one has the direction keys. Its page moves them from list to list.
class HandleMgr : public Component {
 public:
  HandleSelect* CurHandle() const { return m_CurHandle.Get(); }
  void SetCurHandle(HandleSelect* list) { m_CurHandle = list; }

  /// The first list that has items becomes current and is built again.
  void Refresh();
  /// The same, but it begins at the first of the items that it has.
  void RefreshNotChange();
  /// Takes the highlight off the current list.
  void ClearCurSelect();

  void OnWake() override { Collect(Self()); }
  void OnStart() override;

  bool NeedStartRefresh = true;

  void Fields(auto& f) { f("NeedStartRefresh", NeedStartRefresh); }

 private:
  void Collect(const Object& object);
  void ChooseFirstWithItems();

  std::vector<Ref<HandleSelect>> m_HandleList;
  Ref<HandleSelect> m_CurHandle;
};
