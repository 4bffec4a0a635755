#pragma once
#include "game/progression/collections/LiteratureData.h"
#include "game/progression/pages/TabPage.h"

class ScrollHandle;
class SelectControl;
class TextScrollHandle;
struct Literature;

/// The writings that she has found: their five types, the series of one type with the open one's texts below it, and
/// one long text in full. It begins at the text that she found last. One counts as read once all of it could be seen.
class LiteraturePage : public TabPage {
 public:
  enum class EPanelType { Title, List, Detial };

  void RefreshLanguage() override;

 private:
  using Type = LiteratureData::ELiteratureType;

  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void CloseInput() override;
  void ShowPanel(EPanelType panel);
  void ShowKeys() const;

  // --- keys
  void onUpPressedEvent() { Step(true); }
  void onDownPressedEvent() { Step(false); }
  void Step(bool isUp);
  void onTitleLeft();
  void onTitleRight();
  void onOkPressedEvent();
  void onInteractionPressedEvent();
  void onCancelPressedEvent();

  // --- types
  Type CurType() const;
  void CheckLiteratureTypeShow() const;
  void EnterType();
  void EnterAt(const Literature& text);
  void BringIntoView();

  // --- the list. A series' entry is named after its key, a text's after its id.
  void InitListeratureByType(Type type);
  Object* AddEntry(const std::string& kind, const std::string& name, const std::string& titleKey, bool isRead);
  void OnClickEntry(Ref<SelectControl> entry);
  void ToggleSeries();
  void InitItemList(const std::string& name);
  void CloseItemList();
  void ScrollToChosen() const;

  // --- the chosen entry
  void InitChooseInfo();
  void CheckDetialPage();
  void OfferDetial(bool offered) const;
  void CheckReadIcon() const;

  Ref<HandleSelect> m_TableSelect, m_LiteratureSelect;
  Ref<ScrollHandle> m_ScrollHandle;
  Ref<TextScrollHandle> m_DetialScrollHandle;
  EPanelType m_PanelType = EPanelType::Title;
  Ref<Object> m_OpenItem;               // the open series
  std::vector<Ref<Object>> m_OpenList;  // its texts
  int m_LiteratureId = 0;               // 0 while a series is chosen
};
