#pragma once
#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Enum.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

class Object;

/// The name of an object's class as it is written in the code.
std::string ClassName(const std::type_info& type);

/// Lines that only a developer wants to see.
struct UtilLog {
  static inline bool IsDebug = false;

  template <class... T>
  static void Log(fmt::format_string<T...> text, T&&... args) {
    if (IsDebug) ::Log::Info(text, std::forward<T>(args)...);
  }
};

struct UtilFile {
  /// The last part of a path, whichever way its slashes lean.
  static std::string GetFileNameByPath(std::string_view filePath, bool bSuffix);
  static std::string GetFileNameNoSuffix(std::string_view fileName);
  /// With its point; empty when there is none.
  static std::string GetFileNameSuffix(std::string_view fileName);
};

struct ToolMath {
  static int ran(int min, int max) { return Random::Int(min, max); }           // max excluded
  static float ran(float min, float max) { return Random::Float(min, max); }   // both included
  static float GetAngle(float degrees) { return degrees / 180 * 3.1415927f; }  // in radians
  /// min wins when the two are the wrong way round.
  template <class T>
  static T clamp(T v, T min, T max) {
    return std::max(std::min(v, max), min);
  }
  /// Any member of a set that is not empty.
  template <class T>
  static auto ranSet(const T& s) {
    return *std::next(s.begin(), ran(0, int(s.size())));
  }
};

struct ToolBox {
  /// The smallest value of an enum.
  template <NamedEnum T>
  static T First() {
    const auto& names = NamesOf(T{});
    return std::min_element(std::begin(names), std::end(names), [](auto& a, auto& b) { return a.value < b.value; })
        ->value;
  }

  /// The value of this name, letter for letter, or the enum's first value: a misspelt cell of a table reads as that.
  template <NamedEnum T>
  static T GetEnumByValue(std::string_view source) {
    T value = First<T>();
    FromText(source, value);
    return value;
  }
  /// Touches the object only when its own flag differs; nothing for a missing one.
  static void SetActiveSafe(Object* obj, bool value);
};
