#pragma once
#include "engine/base/Ref.h"
#include "game/story/talk/TaggedText.h"

class Text;

/// Lets a text appear character by character. The widget has all of it from the start, so no word moves meanwhile.
class TextReveal {
 public:
  /// Of one character, unless the owner has another.
  static constexpr float UNIT_TIME = 0.05f;

  /// Nothing shows until time passes.
  void Begin(Text& widget, std::string_view text, float unitTime = UNIT_TIME);
  void Pass(float seconds);
  /// The rest at once; it is over from now on.
  void ShowAll();

  bool IsAllShown() const { return m_ShowIndex == m_Units.size(); }
  /// The last unit has had its time too, at least so many seconds ago.
  bool IsOver(float since = 0) const { return IsAllShown() && m_Overdue >= since; }

 private:
  Ref<Text> m_Widget;
  std::vector<TaggedText::Unit> m_Units;
  size_t m_ShowIndex = 0;
  int m_Characters = 0;
  float m_Overdue = 0;  // the next unit comes at 0
};
