#pragma once
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// A character of the table "CharacterParam".
class CharacterBaseData : public BaseData {
 public:
  const std::string& Name() const { return m_name; }
  void ReadXML(const XmlFile& file, pugi::xml_node node) override { m_name = file.Need(node, "name"); }

 private:
  std::string m_name;
};
