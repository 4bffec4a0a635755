#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"

enum class Key : int;

/// One line that the player writes. A press on it gives it the focus, a press elsewhere takes it. Meanwhile the keys go
/// on reaching everybody else, who may ask Input::Typing().
///
///   <InputField text="Line" caret="Caret"/>
class InputField : public Selectable {
 public:
  const std::string& GetText() const { return m_Written; }
  /// The caret goes to its end.
  void SetText(std::string_view text);

  bool Focused() const { return m_Focused; }
  void SetFocus(bool focused);

  /// The number of characters before it.
  int Caret() const { return m_Caret; }
  void SetCaret(int characters);

  void OnPointerDown(const Pointer& pointer) override;
  void OnFrame() override;
  void OnDisable() override { SetFocus(false); }
  void Arrange() override;

  void Fields(auto& f) {
    Selectable::Fields(f);
    f("text", m_Text);
    f("caret", m_CaretImage);
  }

 private:
  void Write(std::string_view text);
  void Erase(int character);
  /// Whether the key acts now: as it goes down, and again and again while it is held.
  bool Acts(Key key);

  std::string m_Written;
  int m_Caret = 0;
  bool m_Focused = false;
  float m_HeldFor = 0;
  Ref<Text> m_Text;
  Ref<Graphic> m_CaretImage;
};
