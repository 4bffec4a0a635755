#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

/// Texts to values, the same in every language: the decimal point is a point, the whole text must match and only
/// blanks around it are allowed. False when it doesn't, and the value is left as it was.
bool FromText(std::string_view text, bool& value);  // true or false, in any case of letters
bool FromText(std::string_view text, int& value);
bool FromText(std::string_view text, unsigned& value);
bool FromText(std::string_view text, int64_t& value);
bool FromText(std::string_view text, uint64_t& value);
bool FromText(std::string_view text, float& value);  // never infinite, never "not a number"
bool FromText(std::string_view text, double& value);
bool FromText(std::string_view text, std::string& value);
bool FromText(std::string_view text, Vector2& value);  // "1,2"
bool FromText(std::string_view text, Vector3& value);  // "1,2" or "1,2,3"
bool FromText(std::string_view text, Vector4& value);
bool FromText(std::string_view text, Color& value);  // "#RRGGBB", "#RRGGBBAA" or "1,0.5,0,1"

std::string ToText(bool value);
std::string ToText(int value);
std::string ToText(unsigned value);
std::string ToText(int64_t value);
std::string ToText(uint64_t value);
std::string ToText(float value);  // the shortest text that reads back the same
std::string ToText(double value);
inline const std::string& ToText(const std::string& value) { return value; }

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char separator);
/// The text with every such part of it exchanged.
std::string Replaced(std::string text, std::string_view part, std::string_view by);

bool IsUtf8(std::string_view text);
/// Takes the next character off the text; a broken one reads as U+FFFD and costs one byte.
char32_t NextCharacter(std::string_view& text);

/// Puts the values in the places {0}, {1}, …; a place without a value stays as it is written.
std::string Fill(std::string_view pattern, const std::vector<std::string>& values);
