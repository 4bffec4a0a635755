/*
 * Keeps the entries in a vector, in order of arrival, and beside it a hash map from each key to
 * its index there. Lookup goes through the hash map, walking goes through the vector, and a change
 * must leave both with the same keys and the right indices. Pointers, references and iterators to
 * entries hold at most until the next new key, Remove or Clear.
 */
#pragma once
#include <cstddef>
#include <initializer_list>
#include <unordered_map>
#include <utility>
#include <vector>

/// A map that is walked in the order in which its keys came in. A replaced value keeps its place.
template <class Key, class Value>
class OrderedMap {
 public:
  using Entry = std::pair<const Key, Value>;

  OrderedMap() = default;
  OrderedMap(const OrderedMap&) = default;
  OrderedMap(OrderedMap&&) = default;
  OrderedMap& operator=(OrderedMap other) noexcept {
    m_Entries.swap(other.m_Entries);
    m_Places.swap(other.m_Places);
    return *this;
  }
  OrderedMap(std::initializer_list<std::pair<Key, Value>> entries) {
    for (const auto& [key, value] : entries) (*this)[key] = value;
  }

  /// The value, made when there is none yet.
  Value& operator[](const Key& key) {
    const auto [found, fresh] = m_Places.try_emplace(key, m_Entries.size());
    if (fresh) m_Entries.emplace_back(key, Value());
    return m_Entries[found->second].second;
  }
  /// The value, or none.
  Value* Find(const Key& key) {
    const auto found = m_Places.find(key);
    return found == m_Places.end() ? nullptr : &m_Entries[found->second].second;
  }
  const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Contains(const Key& key) const { return m_Places.contains(key); }

  bool Remove(const Key& key) {
    const auto found = m_Places.find(key);
    if (found == m_Places.end()) return false;
    const size_t place = found->second;
    m_Places.erase(found);
    // Entries have a const key and can't be assigned, so the vector is built anew instead of being
    // erased from. Those behind the gap move up one: without b, the list a, b, c has c at index 1
    // instead of 2.
    std::vector<Entry> rest;
    rest.reserve(m_Entries.size() - 1);
    for (size_t i = 0; i < m_Entries.size(); ++i)
      if (i != place) rest.push_back(std::move(m_Entries[i]));
    m_Entries = std::move(rest);
    for (size_t i = place; i < m_Entries.size(); ++i) m_Places[m_Entries[i].first] = i;
    return true;
  }
  void Clear() {
    m_Entries.clear();
    m_Places.clear();
  }

  size_t Size() const { return m_Entries.size(); }
  bool Empty() const { return m_Entries.empty(); }
  auto begin() { return m_Entries.begin(); }
  auto end() { return m_Entries.end(); }
  auto begin() const { return m_Entries.begin(); }
  auto end() const { return m_Entries.end(); }

 private:
  std::vector<Entry> m_Entries;
  std::unordered_map<Key, size_t> m_Places;
};
