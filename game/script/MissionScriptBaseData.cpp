#include "game/script/MissionScriptBaseData.h"

#include <fmt/format.h>

void MissionScriptBaseData::ReadXML(const XmlFile& file, pugi::xml_node node) {
  if (!FromText(file.Need(node, "ID"), m_iID)) file.Fail(node, "a cutscene's ID is a number");
  if (const auto cutScene = node.attribute("intoCutscene"); cutScene && !FromText(cutScene.value(), m_IsCutScene))
    file.Fail(node, "intoCutscene is true or false");
  const auto sequence = node.child("scene_sequence"), parallel = node.child("scene_parallel");
  if (!sequence && !parallel) file.Fail(node, "a cutscene has a scene_sequence or a scene_parallel");
  m_IsSequence = bool(sequence);
  m_ScriptList = ReadSteps(sequence ? sequence : parallel);
}

const std::vector<std::string>* MissionScriptBaseData::InnerScript(int index) const {
  const auto found = m_InnerScript.find(index);
  return found == m_InnerScript.end() ? nullptr : &found->second;
}

std::vector<std::string> MissionScriptBaseData::ReadSteps(pugi::xml_node block) {
  std::vector<std::string> steps;
  for (const auto node : block.children()) {
    if (node.type() != pugi::node_element) continue;
    if (const auto command = node.attribute("cmd")) {
      steps.push_back(command.value());
      continue;
    }
    const int index = ++m_InnerIndex;
    const bool sequence = std::string_view(node.name()) == "sequence";
    steps.push_back(fmt::format("playMission{}({},{})", sequence ? "Sequence" : "Parallel", m_iID, index));
    m_InnerScript[index] = ReadSteps(node);
  }
  return steps;
}
