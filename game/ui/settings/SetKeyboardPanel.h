#pragma once
#include "game/input/InputMapData.h"
#include "game/ui/EventBindings.h"
#include "game/ui/widgets/selection/HandleSelect.h"

/// The rows in which actions get other keys, of the keyboard or of a pad. The first row takes them all back. A key that
/// another row has is swapped. It stands on the grid of rows, and waits for a key only while that can be seen.
class SetKeyboardPanel : public Component {
 public:
  using Action = InputMapData::EEventFunctionType;
  using KeyValue = InputMapData::KeyValue;

  /// Rows are copies of this one, with the texts "name" and "key" and a "Button".
  void Init(Object& prefab);
  void ViewPanel(bool isGamepad);

  /// It has the keys, from its first row on.
  void OpenKeySetPanel();
  void ChangeUp() { Change(HandleSelect::Dirction::Up); }
  void ChangeDown() { Change(HandleSelect::Dirction::Down); }
  /// Asks for the current row's new key.
  void EnterChange();
  bool IsWaiting() const { return m_bInSetting; }
  /// Gives the keys up, unless it is in the middle of something.
  bool Quit();
  /// The same, whatever it is doing.
  void Leave();

  /// What a button of a pad does in the play; Max for nothing.
  static Action ActionOf(PadControl control);

  /// A pointer has chosen a row.
  Callback<> RowClicked;

  void OnFrame() override;
  void OnDisable() override { StopWaiting(); }
  void OnFocus(bool) override { StopWaiting(); }

 private:
  struct KeyItem {
    Ref<Object> Obj;
    Action FunType = Action::Max;  // Max in the first row, and in those that the list doesn't need
  };

  void CreateKeyItem(Object& row);
  void ShowKeys();
  KeyValue KeyOf(const KeyItem& item) const;
  std::string GetKeyBtnName(const KeyValue& key) const;
  const KeyItem& CurItem() const { return m_KeyItemList.at(size_t(m_CurSelectHandle->GetIndex())); }

  void Change(HandleSelect::Dirction dirction);
  void ChangePanelPos() const;
  void OnClickRow(int index);

  void AskToReset();
  void ResetKey();

  void SetKey(const KeyValue& key);
  void StopWaiting();

  Ref<Object> m_Prefab;
  Ref<HandleSelect> m_CurSelectHandle;
  std::vector<KeyItem> m_KeyItemList;
  EventBindings m_Bindings;
  Vector2 m_ContainerBornPos{0, 0};
  bool m_bIsGamepad = false;

  bool m_bInSetting = false;       // it waits for a key
  bool m_bReadyToSetting = false;  // and listens from the next frame on
  float m_ReadyToBackTime = 0;     // until it may be left again
  bool m_bIsOpenReset = false;
};
