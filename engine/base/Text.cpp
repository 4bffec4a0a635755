/*
 * Turns texts into values and back, and does the small text work around that. Numbers are trimmed
 * and parsed with std::from_chars, which ignores the locale; lists are split at commas first and
 * each part goes the same way. Results are stored only once everything has matched. Trim and Split
 * return views into the given text, which must outlive them.
 */
#include "engine/base/Text.h"

#include <fmt/format.h>

#include <charconv>

namespace {

template <class T>
bool Number(std::string_view text, T& value) {
  text = Trim(text);
  // std::from_chars takes no plus sign, so one is removed, except before a minus: "+5" reads as 5,
  // while "+-5" keeps its plus and fails.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  T number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // For floating types std::from_chars also reads "inf" and "nan"; they are refused here.
  if constexpr (std::is_floating_point_v<T>)
    if (!std::isfinite(number)) return false;
  value = number;
  return true;
}

/// Between least and most numbers, separated by commas; how many there were, or 0.
int Numbers(std::string_view text, float* values, size_t least, size_t most) {
  const auto parts = Split(text, ',');
  if (parts.size() < least || parts.size() > most) return 0;
  for (size_t i = 0; i < parts.size(); ++i)
    if (!Number(parts[i], values[i])) return 0;
  return int(parts.size());
}

}

bool FromText(std::string_view text, bool& value) {
  text = Trim(text);
  // The sizes are compared first because std::equal gets no end for the word. Bit 0x20 makes a
  // capital small: 'T' is 0x54 and becomes 0x74.
  auto is = [&](std::string_view word) {
    return text.size() == word.size() &&
           std::equal(text.begin(), text.end(), word.begin(), [](char a, char b) { return (a | 0x20) == b; });
  };
  if (!is("true") && !is("false")) return false;
  value = is("true");
  return true;
}
bool FromText(std::string_view text, int& value) { return Number(text, value); }
bool FromText(std::string_view text, unsigned& value) { return Number(text, value); }
bool FromText(std::string_view text, int64_t& value) { return Number(text, value); }
bool FromText(std::string_view text, uint64_t& value) { return Number(text, value); }
bool FromText(std::string_view text, float& value) { return Number(text, value); }
bool FromText(std::string_view text, double& value) { return Number(text, value); }
bool FromText(std::string_view text, std::string& value) {
  value = text;
  return true;
}
bool FromText(std::string_view text, Vector2& value) {
  float n[2];
  if (!Numbers(text, n, 2, 2)) return false;
  value = {n[0], n[1]};
  return true;
}
bool FromText(std::string_view text, Vector3& value) {
  float n[3] = {0, 0, 0};
  if (!Numbers(text, n, 2, 3)) return false;
  value = {n[0], n[1], n[2]};
  return true;
}
bool FromText(std::string_view text, Vector4& value) {
  float n[4];
  if (!Numbers(text, n, 4, 4)) return false;
  value = {n[0], n[1], n[2], n[3]};
  return true;
}
bool FromText(std::string_view text, Color& value) {
  text = Trim(text);
  if (text.starts_with('#')) {
    uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    // Six digits get a full alpha: "#ff8000" becomes 0xff8000ff, which gives 1, 128/255, 0 and 1.
    if (text.size() == 7)
      bits = bits << 8 | 0xff;
    else if (text.size() != 9)
      return false;
    auto part = [&](int shift) { return float(bits >> shift & 0xff) / 255; };
    value = {part(24), part(16), part(8), part(0)};
    return true;
  }
  float n[4] = {1, 1, 1, 1};
  if (!Numbers(text, n, 3, 4)) return false;
  value = {n[0], n[1], n[2], n[3]};
  return true;
}

std::string ToText(bool value) { return value ? "true" : "false"; }
std::string ToText(int value) { return fmt::to_string(value); }
std::string ToText(unsigned value) { return fmt::to_string(value); }
std::string ToText(int64_t value) { return fmt::to_string(value); }
std::string ToText(uint64_t value) { return fmt::to_string(value); }
std::string ToText(float value) { return fmt::format("{}", value); }
std::string ToText(double value) { return fmt::format("{}", value); }

std::string_view Trim(std::string_view text) {
  const auto begin = text.find_first_not_of(" \t\r\n");
  if (begin == text.npos) return {};
  return text.substr(begin, text.find_last_not_of(" \t\r\n") - begin + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t at = 0;;) {
    const size_t end = text.find(separator, at);
    // Without a further separator end is npos, and substr cuts the length to what remains. "a,,b"
    // gives "a", "" and "b"; an empty text gives one empty part.
    parts.push_back(text.substr(at, end - at));
    if (end == text.npos) return parts;
    at = end + 1;
  }
}

// The text must not be empty. The first byte gives the length, or 0 if it can't start a character,
// and each further byte adds six bits: C3 A9 gives 3 << 6 | 0x29, which is 0xE9. Past the end
// byte() gives 0, which continues nothing, so a character that is cut off counts as broken. So do
// surrogates and overlong spellings such as C0 80.
char32_t NextCharacter(std::string_view& text) {
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
  const unsigned first = byte(0);
  const size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
  static constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
  char32_t character = length == 1 ? first : first & (0x7f >> length);
  bool good = length > 0;
  for (size_t i = 1; good && i < length; ++i) {
    good = byte(i) >> 6 == 2;
    character = character << 6 | (byte(i) & 0x3f);
  }
  if (!good || character < least[length] || character > 0x10ffff || (character >= 0xd800 && character < 0xe000)) {
    text.remove_prefix(1);
    return 0xfffd;
  }
  text.remove_prefix(length);
  return character;
}

std::string Replaced(std::string text, std::string_view part, std::string_view by) {
  if (part.empty()) return text;
  // The search goes on behind the inserted text, so replacing "a" by "aa" comes to an end.
  for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + by.size()))
    text.replace(at, part.size(), by);
  return text;
}

bool IsUtf8(std::string_view text) {
  while (!text.empty()) {
    // NextCharacter also returns U+FFFD for broken bytes, so its proper spelling is looked for
    // beforehand.
    const bool written = text.starts_with("\xef\xbf\xbd");
    if (NextCharacter(text) == 0xfffd && !written) return false;
  }
  return true;
}

std::string Fill(std::string_view pattern, const std::vector<std::string>& values) {
  std::string text;
  while (!pattern.empty()) {
    const size_t end = pattern.find('}');
    size_t index = 0;
    // Only a number that fills the braces and has a value counts. Otherwise one character is
    // copied and the search goes on behind it, so "{{0}" gives a brace and the first value.
    // Inserted values aren't searched again.
    if (pattern[0] == '{' && end != pattern.npos) {
      const auto [stop, error] = std::from_chars(pattern.data() + 1, pattern.data() + end, index);
      if (error == std::errc() && stop == pattern.data() + end && index < values.size()) {
        text += values[index];
        pattern.remove_prefix(end + 1);
        continue;
      }
    }
    text += pattern[0];
    pattern.remove_prefix(1);
  }
  return text;
}
