/*
 * Splits a marked-up line into the string to show and a list of units, which say how many
 * characters to add and how long until the next. The loop takes one tag or one character off the
 * front at a time. Tags for size and colour go into the string without a unit, because they add no
 * character of their own.
 */
#include "game/story/talk/TaggedText.h"

#include <optional>

#include "engine/base/Text.h"

namespace {

/// What stands between "<" and ">" at the beginning of the text; nothing where no tag can be.
std::string_view TagAt(std::string_view text) {
  if (text[0] != '<') return {};
  const size_t end = text.find_first_of("<>", 1);
  return end == text.npos || text[end] != '>' ? std::string_view() : text.substr(1, end - 1);
}

template <class T>
std::optional<T> ValueOf(std::string_view tag, std::string_view name) {
  T value{};
  if (tag.starts_with(name) && FromText(tag.substr(name.size()), value)) return value;
  return {};
}

bool IsLook(std::string_view tag) {
  return tag == "/size" || tag == "/color" || ValueOf<float>(tag, "size=") || ValueOf<Color>(tag, "color=");
}

int CountCharacters(std::string_view text) {
  int count = 0;
  for (; !text.empty(); NextCharacter(text)) ++count;
  return count;
}

}

TaggedText::TaggedText(std::string_view text, float unitTime) {
  constexpr std::string_view Wait = "wait=";
  std::vector<float> speeds{unitTime};
  while (!text.empty()) {
    const std::string_view tag = TagAt(text);
    if (IsLook(tag)) {
      TrueStr += text.substr(0, tag.size() + 2);
    } else if (const auto seconds = ValueOf<float>(tag, Wait)) {
      // With 0.05 for a character, wait=0.5 gives a unit of no characters and 0.55 seconds.
      Units.push_back({0, std::max(*seconds, 0.0f) + speeds.back()});
    } else if (tag.starts_with(Wait)) {  // what is no number is shown instead
      TrueStr += tag.substr(Wait.size());
      Units.push_back({CountCharacters(tag.substr(Wait.size())), speeds.back()});
    } else if (tag.starts_with("speed")) {
      // Nested factors don't multiply: 2 inside 3 gives twice the usual time, not six times.
      // Without a number the factor is 1.
      speeds.push_back(std::max(ValueOf<float>(tag, "speed=").value_or(1), 0.0f) * unitTime);
    } else if (tag == "/speed") {
      // The usual speed at the bottom stays, so back() always has something to return.
      if (speeds.size() > 1) speeds.pop_back();
    } else {
      const std::string_view before = text;
      const char32_t character = NextCharacter(text);
      // Only the "<" is dropped; what follows it in an unknown tag is shown as text.
      if (character == '<') continue;
      TrueStr += before.substr(0, before.size() - text.size());
      Units.push_back({1, character == '\n' ? 0 : speeds.back()});
      continue;
    }
    text.remove_prefix(tag.size() + 2);
  }
}
