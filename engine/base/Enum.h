#pragma once
#include <optional>
#include <string>
#include <string_view>

/// One value of an enum and its text.
template <class E>
struct EnumName {
  std::string_view name;
  E value;
};

/// Gives an enum its texts, in one line beside it: ENUM_NAMES(EWeather, Sunny, Snow, Rain).
/// Where texts differ from the values' names, write the function NamesOf by hand in the same form.
#define ENUM_NAMES(E, ...)                                                      \
  inline const auto& NamesOf(E) {                                               \
    using Enum_ = E;                                                            \
    static constexpr EnumName<E> names[] = {ENUM_EACH(ENUM_NAME, __VA_ARGS__)}; \
    return names;                                                               \
  }

#define ENUM_NAME(value) {#value, Enum_::value},
#define ENUM_PARENS ()
#define ENUM_EXPAND(...) ENUM_EXPAND3(ENUM_EXPAND3(ENUM_EXPAND3(ENUM_EXPAND3(__VA_ARGS__))))
#define ENUM_EXPAND3(...) ENUM_EXPAND2(ENUM_EXPAND2(ENUM_EXPAND2(ENUM_EXPAND2(__VA_ARGS__))))
#define ENUM_EXPAND2(...) ENUM_EXPAND1(ENUM_EXPAND1(ENUM_EXPAND1(ENUM_EXPAND1(__VA_ARGS__))))
#define ENUM_EXPAND1(...) ENUM_EXPAND0(ENUM_EXPAND0(ENUM_EXPAND0(ENUM_EXPAND0(__VA_ARGS__))))
#define ENUM_EXPAND0(...) __VA_ARGS__
#define ENUM_EACH(macro, ...) __VA_OPT__(ENUM_EXPAND(ENUM_EACH_(macro, __VA_ARGS__)))
#define ENUM_EACH_(macro, first, ...) macro(first) __VA_OPT__(ENUM_AGAIN ENUM_PARENS(macro, __VA_ARGS__))
#define ENUM_AGAIN() ENUM_EACH_

template <class E>
concept NamedEnum = requires(E value) {
  NamesOf(value);
};

/// The value's text; the number for a value without one.
template <NamedEnum E>
std::string ToText(E value) {
  for (const auto& entry : NamesOf(value))
    if (entry.value == value) return std::string(entry.name);
  return std::to_string(static_cast<long long>(value));
}

template <NamedEnum E>
bool FromText(std::string_view text, E& value) {
  for (const auto& entry : NamesOf(value))
    if (entry.name == text) {
      value = entry.value;
      return true;
    }
  return false;
}
