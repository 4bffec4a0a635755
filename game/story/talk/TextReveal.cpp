/*
 * Shows a tagged text unit by unit as its owner passes time on.
 */
#include "game/story/talk/TextReveal.h"

#include "engine/ui/Text.h"

void TextReveal::Begin(Text& widget, std::string_view text, float unitTime) {
  TaggedText tagged(text, unitTime);
  *this = {};
  m_Widget = &widget;
  m_Units = std::move(tagged.Units);
  widget.SetText(tagged.TrueStr);
  widget.ShowFirst(0);
}

// Catches up after a long frame: 0.12 seconds at 0.05 each show three characters and leave −0.03,
// which delays the fourth.
void TextReveal::Pass(float seconds) {
  m_Overdue += seconds;
  while (!IsAllShown() && m_Overdue >= 0) {
    const TaggedText::Unit& unit = m_Units[m_ShowIndex++];
    m_Characters += unit.Characters;
    m_Overdue -= unit.Time;
    m_Widget->ShowFirst(m_Characters);
  }
}

void TextReveal::ShowAll() {
  m_ShowIndex = m_Units.size();
  m_Overdue = 0;
  m_Hurried = true;
  if (m_Widget) m_Widget->ShowFirst(-1);
}
