#pragma once
#include <vector>

#include "game/core/data/BaseData.h"

/// An entry of the script tables: the steps of a scene.
class MissionScriptBaseData : public BaseData {
 public:
  void ReadXML(const XmlFile& file, pugi::xml_node node) override {
    if (!FromText(file.Need(node, "ID"), m_iID)) file.Fail(node, "a cutscene's ID is a number");
  }

  bool m_IsCutScene = false;
  bool m_IsSequence = false;
  std::vector<std::string> m_ScriptList;
};
