#pragma once
#include "engine/ui/controls/Button.h"

/// Is on or off, and shows it by a mark.
class Toggle : public Selectable {
 public:
  /// Only when it has really changed, by pointer or by code.
  Event<bool> m_Changed;

  bool On() const { return m_On; }
  void SetOn(bool on);

  void OnPointerClick(const Pointer&) override;
  void Arrange() override;

  void Fields(auto& f) {
    Selectable::Fields(f);
    f("on", m_On);
    f("mark", m_Mark);
  }

 private:
  bool m_On = false;
  Ref<Graphic> m_Mark;
};

/// Of the toggles below it one is on. It goes off only as another one goes on; that one's event comes last.
class ToggleGroup : public Widget {};
