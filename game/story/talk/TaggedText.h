#pragma once
#include <string>
#include <string_view>
#include <vector>

/// A text that says how it is to be spoken:
///
///   <color=#ffd166ff>…</color>   <size=48>…</size>   how it looks; these stay in the text
///   <speed=2>…</speed>                               each character takes twice as long
///   <wait=0.5>                                       a pause, in seconds
///
/// Tags of one kind nest. A "<" that begins none of them is left out.
struct TaggedText {
  /// A character, or a pause.
  struct Unit {
    int Characters = 1;  // that it adds to those shown
    float Time = 0;      // until the next one
  };

  TaggedText() = default;
  /// The time is that of a character at the usual speed. A line break takes none.
  TaggedText(std::string_view text, float unitTime);

  std::string TrueStr;  // as it is shown in the end
  std::vector<Unit> Units;
};
