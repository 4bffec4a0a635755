#pragma once
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/BaseData.h"

/// The texts that can be found, in series. Names and infos are keys of the language tables.
///
///   <Literature type="Letter">
///     <Series nameKey="Lit_Letters" info="Lit_Letters_Info">
///       <Item nameKey="Lit_1" ID="1" info="Lit_1_Text"/>
class LiteratureData : public BaseData {
 public:
  enum class ELiteratureType { Essay, Story, Letter, Secret, Book };

  /// A text: its title and its body.
  struct SLItemInfo {
    std::string name;
    int id = 0;
    std::string info;
  };
  /// A series, known by its name. LiteratureMgr keeps its two flags.
  struct LSInfo {
    std::string name;
    std::string info;
    bool isGet = false;   // she has one of its texts
    bool isRead = false;  // none of those is new to her
    std::vector<SLItemInfo> LItemList;
  };
  using Series = OrderedMap<ELiteratureType, std::vector<LSInfo>>;

  void ReadXML(const XmlFile& file, pugi::xml_node node) override;
  Series& GetData() { return m_LiteratureData; }
  /// None for a type that the table lacks.
  const std::vector<LSInfo>* GetSeriesByType(ELiteratureType type) const { return m_LiteratureData.Find(type); }

 private:
  Series m_LiteratureData;
};
ENUM_NAMES(LiteratureData::ELiteratureType, Essay, Story, Letter, Secret, Book)
