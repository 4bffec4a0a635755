#pragma once
#include <string>

#include "engine/base/Fields.h"

/// Base of the tables and of their entries.
class BaseData {
 public:
  virtual ~BaseData() = default;
  int ID() const { return m_iID; }

  /// Takes a whole table's text.
  virtual void SetBaseData(const std::string&) {}
  /// Takes one element of an XML table.
  virtual void ReadXML(const XmlFile&, pugi::xml_node) {}

 protected:
  int m_iID = 0;
};
