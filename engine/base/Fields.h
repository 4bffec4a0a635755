#pragma once
#include <functional>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

/// A record says once what it is made of:
///
///   struct Mark {
///     int ID = 0;
///     Vector2 m_Place;
///     void Fields(auto& f) { f("ID", ID); f("m_Place", m_Place); }
///   };
///
/// and can then be read from XML, written to it and copied. A derived record names its base's fields first.
/// A short value may stand as an attribute or as an element; long texts, lists and records are elements:
///
///   <Mark ID="3"><m_Place>1,2</m_Place></Mark>
///   <Marks><item ID="3"/><item ID="4"/></Marks>
///   <Sizes>1,2,3</Sizes>

/// Something wrong in a file, with its place: "Actor/MC.xml:12: …".
class ContentError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// An XML text that knows its lines.
class XmlFile {
 public:
  /// Throws when the text is no well-formed XML or no UTF-8.
  XmlFile(std::string path, std::string text);

  pugi::xml_node Root() const { return m_Document.document_element(); }
  const std::string& Path() const { return m_Path; }
  [[noreturn]] void Fail(pugi::xml_node at, const std::string& what) const;
  /// The attribute, which must be there.
  const char* Need(pugi::xml_node node, const char* attribute) const;

 private:
  std::string m_Path;
  std::string m_Text;
  pugi::xml_document m_Document;
};

struct AnyField {
  template <class T>
  void operator()(const char*, T&) {}
};
template <class T>
concept Record = requires(T record, AnyField f) {
  record.Fields(f);
};

template <class T>
concept TextValue = requires(T value, std::string_view text) {
  { FromText(text, value) } -> std::same_as<bool>;
};

/// Reads a record's fields from an element. A value that doesn't fit throws; a name that no field bears throws too
/// when names are strict (content), and is passed over otherwise (saves). What is left out keeps its default.
class FieldReader {
 public:
  enum class Names { Strict, Loose };

  FieldReader(const XmlFile& file, pugi::xml_node node, Names names) : m_File(file), m_Node(node), m_Names(names) {}

  template <class T>
  void operator()(const char* name, T& value) {
    if (m_Names == Names::Strict) m_Known.push_back(name);
    if (const auto attribute = m_Node.attribute(name))
      ReadText(name, attribute.value(), value);
    else if (const auto element = m_Node.child(name))
      ReadElement(name, element, value);
  }

  /// Reads all fields of the record, then refuses what is left over.
  template <Record T>
  void Read(T& record) {
    record.Fields(*this);
    if (m_Names == Names::Strict) RefuseOthers();
  }

  /// Leaves all elements of this name to somebody else.
  void PassOver(const char* name) { m_Known.push_back(name); }

  const XmlFile& File() const { return m_File; }
  pugi::xml_node Node() const { return m_Node; }
  [[noreturn]] void Fail(const std::string& what) const { m_File.Fail(m_Node, what); }

  /// Calls that wait until the whole file is read, such as references to objects further down.
  std::vector<std::function<void()>>* m_Later = nullptr;
  /// The component that is being read, if it is one.
  class Component* m_Component = nullptr;

 private:
  template <class T>
  void ReadText(const char* name, const char* text, T& value) {
    if constexpr (requires { ReadLink(*this, text, value); }) {
      ReadLink(*this, text, value);
    } else if constexpr (TextValue<T>) {
      if (!FromText(text, value)) Fail(std::string(name) + ": \"" + text + "\" is no " + std::string(TypeWord(value)));
    } else if constexpr (requires {
                           typename T::value_type;
                           value.resize(0);
                         }) {
      const auto parts = Trim(text).empty() ? std::vector<std::string_view>() : Split(text, ',');
      value.assign(parts.size(), {});
      for (size_t i = 0; i < parts.size(); ++i) {
        const std::string part(Trim(parts[i]));
        if constexpr (requires { typename T::value_type::element_type; })
          if (part.empty()) Fail(std::string(name) + " has an empty place");  // whoever picks one of them needs it
        if constexpr (std::is_same_v<T, std::vector<bool>>) {
          bool item = false;
          ReadText(name, part.c_str(), item);
          value[i] = item;
        } else {
          ReadText(name, part.c_str(), value[i]);  // in its place: a reference is tied when the whole file is read
        }
      }
    } else {
      Fail(std::string(name) + " needs an element of its own");
    }
  }

  template <class T>
  void ReadElement(const char* name, pugi::xml_node element, T& value) {
    const bool nested = element.find_child([](pugi::xml_node n) { return n.type() == pugi::node_element; });
    if constexpr (std::is_same_v<T, std::vector<bool>>) {
      value.clear();
      for (const auto child : element.children()) {
        bool item = false;
        ReadElement(name, child, item);
        value.push_back(item);
      }
      if (!nested) ReadText(name, element.text().get(), value);
    } else if constexpr (!TextValue<T> && requires {
                           typename T::value_type;
                           value.resize(0);
                         }) {
      if (!nested) return ReadText(name, element.text().get(), value);
      size_t count = 0;
      for (const auto child : element.children()) count += child.type() == pugi::node_element;
      value.clear();
      value.resize(count);
      size_t i = 0;
      for (const auto child : element.children())
        if (child.type() == pugi::node_element) ReadElement(name, child, value[i++]);
    } else if constexpr (Record<T>) {
      FieldReader reader(m_File, element, m_Names);
      reader.m_Later = m_Later;
      reader.m_Component = m_Component;
      reader.Read(value);
    } else if constexpr (std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3>) {
      if (!nested) return ReadText(name, element.text().get(), value);
      for (int i = 0; i < value.length(); ++i)
        if (const auto part = element.child(&"x\0y\0z"[2 * i])) ReadElement(name, part, value[i]);
    } else {
      ReadText(name, element.text().get(), value);
    }
  }

  template <class T>
  static std::string_view TypeWord(const T&) {
    if constexpr (std::is_same_v<T, bool>) return "truth value";
    if constexpr (std::is_integral_v<T>) return "whole number";
    if constexpr (std::is_floating_point_v<T>) return "number";
    if constexpr (NamedEnum<T>) return "name known here";
    return "value of this kind";
  }

  void RefuseOthers() const;

  const XmlFile& m_File;
  pugi::xml_node m_Node;
  Names m_Names;
  std::vector<const char*> m_Known;
};

/// Writes a record's fields as elements. List items are named after their type.
class FieldWriter {
 public:
  explicit FieldWriter(pugi::xml_node node) : m_Node(node) {}

  template <class T>
  void operator()(const char* name, const T& value) {
    if constexpr (std::is_same_v<T, std::string>)
      if (value.empty()) return;
    Write(m_Node.append_child(name), value);
  }

  /// Adds the record to the parent, as an element with the name of its type.
  template <Record T>
  static pugi::xml_node Add(pugi::xml_node parent, const T& record) {
    const auto node = parent.append_child(ItemName<T>().c_str());
    Write(node, record);
    return node;
  }

 private:
  template <class T>
  static void Write(pugi::xml_node node, const T& value) {
    if constexpr (Record<T>) {
      FieldWriter writer(node);
      const_cast<T&>(value).Fields(writer);
    } else if constexpr (std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3>) {
      for (int i = 0; i < value.length(); ++i) Write(node.append_child(&"x\0y\0z"[2 * i]), value[i]);
    } else if constexpr (std::is_same_v<T, std::vector<bool>>) {
      for (const bool item : value) Write(node.append_child("boolean"), item);
    } else if constexpr (requires { ToText(value); }) {
      node.text().set(std::string(ToText(value)).c_str());
    } else {
      for (const auto& item : value) Write(node.append_child(ItemName<typename T::value_type>().c_str()), item);
    }
  }

  template <class T>
  static std::string ItemName() {
    if constexpr (std::is_same_v<T, bool>) return "boolean";
    if constexpr (std::is_same_v<T, int>) return "int";
    if constexpr (std::is_same_v<T, float>) return "float";
    if constexpr (std::is_same_v<T, std::string>) return "string";
    const auto name = TypeName<T>();
    return std::string(name.substr(name.rfind(':') + 1));
  }

  pugi::xml_node m_Node;
};
