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

  /// A press goes on, and the marker says so. Right after the last character it was still meant to hurry them.
  bool IsRead() const { return m_Hurried || m_Units.empty() || IsOver(0.14f); }
  /// The last unit has had its time too, at least so many seconds ago.
  bool IsOver(float since = 0) const { return IsAllShown() && m_Overdue >= since; }

 private:
  bool IsAllShown() const { return m_ShowIndex == m_Units.size(); }

  Ref<Text> m_Widget;
  std::vector<TaggedText::Unit> m_Units;
  size_t m_ShowIndex = 0;
  int m_Characters = 0;
  bool m_Hurried = false;
  float m_Overdue = 0;  // the next unit comes at 0
};
