#pragma once
#include "game/ui/widgets/selection/SelectControl.h"

/// A menu that is walked with keys or a pad: the items below it, of which one is current. It hears no keys itself; its
/// page moves it and acts on the current item's name.
class HandleSelect : public Component {
 public:
  const std::vector<Ref<SelectControl>>& Items() const { return m_HandleList; }
  /// None in an empty list. It need not be highlighted.
  SelectControl* CurSelect() const { return m_CurSelect.Get(); }
  /// Its object, for a list that must have one: throws when it is empty.
  Object& CurObject() const { return m_CurSelect->Self(); }
  /// 0 for an item that isn't in the list.
  int GetIndex() const { return IndexOf(CurSelect()); }
  int GetIndexByName(std::string_view name) const { return IndexOf(GetSelectByName(name)); }
  SelectControl* GetSelectByName(std::string_view name) const;

  // --- moving
  enum class Dirction { Left = 1, Right, Up, Down };
  /// To the nearest item on that side, as they stand on the screen; false when there is none.
  bool Change(Dirction dirction, bool needActive = true);
  bool ChangeLeft(bool needActive = true) { return Change(Dirction::Left, needActive); }
  bool ChangeRight(bool needActive = true) { return Change(Dirction::Right, needActive); }
  bool ChangeUp(bool needActive = true) { return Change(Dirction::Up, needActive); }
  bool ChangeDown(bool needActive = true) { return Change(Dirction::Down, needActive); }

  // --- choosing
  /// Highlights an item, the last one for numbers beyond it; or takes the highlight off the current one.
  void SetControl(bool isTrue, int index = 0);
  /// These leave the shared frame where it is, and pass over an item that isn't there.
  void SetFirstActive() { SetActiveByIndex(0); }
  void SetActiveByIndex(int index);
  void SetActiveByName(std::string_view name) { SetActiveBySC(GetSelectByName(name)); }
  void SetActiveBySC(SelectControl* sc);
  /// Leaves a current item that has been hidden, for the first one.
  void Check();

  // --- when the items change
  /// Collects them again, but for hidden ones, and begins at the first.
  void Reresh();
  /// The same, and the current one stays.
  void CheckChild();
  /// Collects hidden ones too; the current one stays.
  void RefreshNotChangeCurSelect();
  /// Begins at the first of those it has, and then drops the hidden ones.
  void RefreshNotChange();
  void AddChildAtIndex(int index, SelectControl* child);
  /// Destroys it. When it was current, its neighbour is.
  void RemoveIndex(int index, bool fade);

  void OnWake() override;
  void OnStart() override;

  bool Circle = false;           // from the last item on to the first, and back
  bool ActiveStart = true;       // the first item is highlighted when the list begins again
  bool NeedStartRefresh = true;  // it does so at its start
  Ref<Object> SharedBoard;       // one frame for all, which goes to the current item and plays its tweens

  void Fields(auto& f) {
    f("Circle", Circle);
    f("ActiveStart", ActiveStart);
    f("NeedStartRefresh", NeedStartRefresh);
    f("SharedBoard", SharedBoard);
  }

 private:
  int IndexOf(const SelectControl* item) const;
  SelectControl* Nearest(Dirction dirction) const;
  void Collect(const Object& object);
  void DropHidden();
  void BeginAtFirst();
  void MoveSharedBoard() const;

  std::vector<Ref<SelectControl>> m_HandleList;
  Ref<SelectControl> m_CurSelect;
};
