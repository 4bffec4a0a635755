#pragma once
#include <fmt/core.h>

#include "engine/base/Fields.h"

/// An element of a table that has a shape of its own. What is missing or no such value ends the reading, with file and
/// line.
class TableElement {
 public:
  TableElement(const XmlFile& file, pugi::xml_node node) : m_File(file), m_Node(node) {}

  bool Has(const char* attribute) const { return m_Node.attribute(attribute); }
  template <class T>
  T Need(const char* attribute) const {
    T value{};
    const char* text = m_File.Need(m_Node, attribute);
    if (!FromText(text, value)) m_File.Fail(m_Node, fmt::format("{} can't be \"{}\"", attribute, text));
    return value;
  }
  template <class T>
  T Or(const char* attribute, T otherwise) const {
    return Has(attribute) ? Need<T>(attribute) : otherwise;
  }
  int Int(const char* attribute) const { return Need<int>(attribute); }
  std::string Text(const char* attribute) const { return m_File.Need(m_Node, attribute); }

  /// The first child of this name, which must be there.
  TableElement Child(const char* name) const {
    if (!HasChild(name)) m_File.Fail(m_Node, fmt::format("{} needs a {}", m_Node.name(), name));
    return {m_File, m_Node.child(name)};
  }
  bool HasChild(const char* name) const { return m_Node.child(name); }
  std::vector<TableElement> Children(const char* name) const {
    std::vector<TableElement> children;
    for (const auto child : m_Node.children(name)) children.emplace_back(m_File, child);
    return children;
  }

 private:
  const XmlFile& m_File;
  pugi::xml_node m_Node;
};
