/*
 * Groups texts by type: the map leads from a type to a list of name and info pairs. GetData hands
 * out the map itself, so a caller's changes land in this object.
 */
#pragma once
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// The texts that can be found, in series.
class LiteratureData : public BaseData {
 public:
  enum class ELiteratureType { Essay, Story, Letter, Secret, Book };

  struct LSInfo {
    std::string name;
    std::string info;
  };
  using Series = OrderedMap<ELiteratureType, std::vector<LSInfo>>;

  void ReadXML(const XmlFile&, pugi::xml_node) override { NotBuilt(); }
  Series& GetData() { return m_LiteratureData; }

 private:
  Series m_LiteratureData;
};
// Repeats the enumerators by hand; a new one belongs in both lists.
ENUM_NAMES(LiteratureData::ELiteratureType, Essay, Story, Letter, Secret, Book)
