#pragma once
#include <array>
#include <memory_resource>
#include <vector>

/// A list for the length of one call, such as a copy to walk while the original may change. Up to some dozen items it
/// lies on the stack.
template <class T>
class Scratch {
 public:
  Scratch() { m_Items.reserve(Room); }
  explicit Scratch(const auto& items) : Scratch() { m_Items.assign(items.begin(), items.end()); }

  std::pmr::vector<T>* operator->() { return &m_Items; }
  auto begin() { return m_Items.begin(); }
  auto end() { return m_Items.end(); }

 private:
  static constexpr size_t Room = 16;
  alignas(T) std::array<std::byte, Room * sizeof(T)> m_Memory;
  std::pmr::monotonic_buffer_resource m_Arena{m_Memory.data(), m_Memory.size()};
  std::pmr::vector<T> m_Items{&m_Arena};
};
