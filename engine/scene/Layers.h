#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

/// Names and numbers of the layers, and which of them meet. All of it stands in the content file "Layers".
class Layers {
 public:
  static constexpr int Count = 32;

  /// The number of a name, or −1.
  static int Number(std::string_view name);
  static const std::string& Name(int number);
  /// The bits of several layers.
  static unsigned Mask(std::initializer_list<std::string_view> names);
  static bool Meet(int a, int b);

 private:
  friend class Engine;
  static void Read();
};
