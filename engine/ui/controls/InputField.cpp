/*
 * Keeps a written line and a caret counted in characters, and turns that count into byte offsets
 * for its edits. While focused, OnFrame passes typed text and keys to Write, Erase and SetCaret.
 * These leave the shown text alone; Arrange later hands it the line, shifts it and places the
 * caret image.
 */
#include "engine/ui/controls/InputField.h"

#include "engine/base/Text.h"
#include "engine/input/Keys.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"

COMPONENT(InputField);

namespace {

constexpr float RepeatsAfter = 0.4f, RepeatsEvery = 0.04f;  // seconds

int Count(std::string_view text) {
  int count = 0;
  for (; !text.empty(); ++count) NextCharacter(text);
  return count;
}

/// Where in the text this character begins.
size_t Offset(std::string_view text, int character) {
  std::string_view rest = text;
  while (character-- > 0 && !rest.empty()) NextCharacter(rest);
  return text.size() - rest.size();
}

}

void InputField::SetText(std::string_view text) {
  m_Written = text;
  std::erase_if(m_Written, [](char letter) { return letter == '\n' || letter == '\r'; });
  SetCaret(Count(m_Written));
}

void InputField::SetCaret(int characters) {
  m_Caret = std::clamp(characters, 0, Count(m_Written));
  ++Object::s_WidgetChanges;
}

void InputField::SetFocus(bool focused) {
  // A field disabled without the focus stops here, so it doesn't end the typing in another.
  if (!Change(m_Focused, focused)) return;
  Input::SetTyping(focused);
}

void InputField::Write(std::string_view text) {
  const int caret = m_Caret + Count(text);
  // SetText puts the caret at the end, so its new place is worked out before and set after: X
  // written at 2 in abcd needs 3, while SetText leaves 5.
  SetText(std::string(m_Written).insert(Offset(m_Written, m_Caret), text));
  SetCaret(caret);
}

void InputField::Erase(int character) {
  // Backspace at the start asks for −1 and Delete at the end for the count; both stop here.
  if (character < 0 || character >= Count(m_Written)) return;
  const size_t begin = Offset(m_Written, character);
  SetText(std::string(m_Written).erase(begin, Offset(m_Written, character + 1) - begin));
  SetCaret(character);
}

void InputField::OnPointerDown(const Pointer& pointer) {
  if (!Answers()) return;
  SetFocus(true);
  if (!m_Text) return;
  const float x = m_Text->Self().ToLocal(Vector3(pointer.position, 0)).x;
  int nearest = 0;
  // The count itself is tried too, as the place after the last character, so a press can put the
  // caret at the end.
  for (int i = 1; i <= m_Text->CharacterCount(); ++i)
    if (std::abs(m_Text->PlaceOf(i).x - x) < std::abs(m_Text->PlaceOf(nearest).x - x)) nearest = i;
  SetCaret(nearest);
}

bool InputField::Acts(Key key) {
  if (Input::WentDown(key)) {
    m_HeldFor = 0;
    return true;
  }
  if (!Input::Held(key)) return false;
  m_HeldFor += Time::RealDelta();
  if (m_HeldFor < RepeatsAfter) return false;
  // From 0.4 it falls to 0.36, so the next repeat is due 0.04 seconds later.
  m_HeldFor -= RepeatsEvery;
  return true;
}

void InputField::OnFrame() {
  if (!m_Focused) return;
  for (const PointerEvent& event : Input::Pointers()) {
    if (event.kind != PointerEvent::Kind::Down) continue;
    const Object* caught = Canvas::At(event.position);
    // A press on an object below the field keeps the focus. Losing it also drops this frame's
    // typing.
    if (caught != &Self() && (!caught || !caught->IsBelow(Self()))) return SetFocus(false);
  }
  if (!Input::Typed().empty()) Write(Input::Typed());
  if (Acts(Key::Backspace)) Erase(m_Caret - 1);
  if (Acts(Key::Delete)) Erase(m_Caret);
  if (Acts(Key::LeftArrow)) SetCaret(m_Caret - 1);
  if (Acts(Key::RightArrow)) SetCaret(m_Caret + 1);
  if (Acts(Key::Home)) SetCaret(0);
  if (Acts(Key::End)) SetCaret(Count(m_Written));
}

/// The line moves aside where it is too long, so that the caret stays in sight.
void InputField::Arrange() {
  if (!m_Text) return;
  m_Text->SetText(m_Written);
  Object& line = m_Text->Self();
  const Vector2 caret = m_Text->PlaceOf(m_Caret);
  // With the caret at 130 and the right edge at 100, the line moves 30 to the left; with the caret
  // inside the edge it goes back to 0.
  const float hidden = std::max(caret.x - line.LocalBounds().max.x, 0.0f);
  line.SetAnchoredPosition({-hidden, line.AnchoredPosition().y});
  if (!m_CaretImage) return;
  m_CaretImage->SetEnabled(m_Focused);
  m_CaretImage->Self().SetPosition(line.ToWorld(Vector3(caret, 0)));
}
