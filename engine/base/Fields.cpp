/*
 * Parses an XML text and reports faults with their line. The constructor checks encoding, syntax
 * and depth in turn, so readers may walk a finished XmlFile recursively. RefuseOthers relies on
 * m_Known, so it must run after the record has named its fields.
 */
#include "engine/base/Fields.h"

#include <algorithm>
#include <cstring>

namespace {

std::string Place(const std::string& path, const std::string& text, ptrdiff_t offset) {
  const auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size()));
  return path + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": ";
}

/// The parser recurses nowhere, but what reads its result does.
constexpr int DeepestNesting = 100;

void CheckDepth(const XmlFile& file, pugi::xml_node root) {
  int depth = 0;
  for (auto node = root; node;) {
    if (depth > DeepestNesting) file.Fail(node, "nested too deep");
    if (node.first_child()) {
      node = node.first_child();
      ++depth;
      continue;
    }
    // Climbs until a node has a next sibling, taking back one level each time. It stops at the
    // root, so that what follows the root is not visited.
    while (node != root && !node.next_sibling()) {
      node = node.parent();
      --depth;
    }
    if (node == root) return;
    node = node.next_sibling();
  }
}

}

XmlFile::XmlFile(std::string path, std::string text) : m_Path(std::move(path)), m_Text(std::move(text)) {
  if (m_Text.starts_with("\xef\xbb\xbf")) m_Text.erase(0, 3);
  if (!IsUtf8(m_Text)) throw ContentError(m_Path + ": the text is no UTF-8");
  const auto result = m_Document.load_buffer(m_Text.data(), m_Text.size(), pugi::parse_default, pugi::encoding_utf8);
  if (!result) throw ContentError(Place(m_Path, m_Text, result.offset) + result.description());
  CheckDepth(*this, Root());
}

void XmlFile::Fail(pugi::xml_node at, const std::string& what) const {
  throw ContentError(Place(m_Path, m_Text, at.offset_debug()) + what);
}

const char* XmlFile::Need(pugi::xml_node node, const char* attribute) const {
  const auto found = node.attribute(attribute);
  if (!found) Fail(node, std::string(node.name()) + " needs " + attribute);
  return found.value();
}

void FieldReader::RefuseOthers() const {
  auto known = [this](const char* name) {
    return std::any_of(m_Known.begin(), m_Known.end(), [=](const char* k) { return !std::strcmp(k, name); });
  };
  for (const auto attribute : m_Node.attributes())
    if (!known(attribute.name())) Fail(std::string(m_Node.name()) + " has no field " + attribute.name());
  // Text and comments between the elements are no fields and pass.
  for (const auto child : m_Node.children())
    if (child.type() == pugi::node_element && !known(child.name()))
      m_File.Fail(child, std::string(m_Node.name()) + " has no field " + child.name());
}
