#pragma once
#include <map>
#include <vector>

#include "game/core/BaseData.h"

/// An entry of the tables "MissionScript" and "SceneScript":
///
///   <cutscene ID="101" intoCutscene="true">
///     <scene_sequence>                            or scene_parallel: all steps at once
///       <a cmd="wait(0.5)"/>                      a step, whatever the element's name
///       <sequence><a cmd="…"/></sequence>         a list within the list, which doesn't wait for it
///       <parallel><a cmd="…"/></parallel>
///     </scene_sequence>
///   </cutscene>
class MissionScriptBaseData : public BaseData {
 public:
  void ReadXML(const XmlFile& file, pugi::xml_node node) override;

  /// The steps of a list within, or none. They are numbered from 1, in the order in which they begin in the file.
  const std::vector<std::string>* InnerScript(int index) const;

  bool m_IsCutScene = false;
  bool m_IsSequence = false;
  std::vector<std::string> m_ScriptList;

 private:
  std::vector<std::string> ReadSteps(pugi::xml_node block);

  std::map<int, std::vector<std::string>> m_InnerScript;
  int m_InnerIndex = 0;
};
