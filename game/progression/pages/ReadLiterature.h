#pragma once
#include <string>

#include "game/ui/UIPageBase.h"

class TextScrollHandle;

/// A writing that she reads where she finds it, without taking it along. She stands still meanwhile; the world doesn't,
/// so she puts it away as soon as somebody attacks.
class ReadLiterature : public UIPageBase {
 public:
  /// Both are keys of the language tables.
  void InitDetial(const std::string& title, const std::string& detial);

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;

  void onUpPressedEvent() { TurnPage(true); }
  void onDownPressedEvent() { TurnPage(false); }
  void TurnPage(bool isUp) const;
  void onCancelPressedEvent();
  void OnFight(bool begins);

  Ref<TextScrollHandle> m_ScrollHandle;
};
