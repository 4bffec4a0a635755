/*
 * Reads ideas from XML into m_IdeaData, each with its tree of options. ReadOptions calls itself
 * for nested elements, so the tree is as deep as the file makes it; Idea later uses three levels
 * of it.
 */
#include "game/story/ideas/IdeaData.h"

#include "game/core/Util.h"
#include "game/story/TableElement.h"

namespace {

/// The later of two with one name takes the place of the first.
IdeaData::Options ReadOptions(const TableElement& parent) {
  IdeaData::Options options;
  for (const auto& element : parent.Children("ideaSYS")) {
    IdeaData::SIdeaSelectInfo option;
    option.name = element.Text("ideaKEY");
    option.scriptID = element.Or("scriptID", 0);
    // A scriptID wins over text: with both given, the text isn't read.
    if (!element.Has("scriptID")) option.script = element.Text("script");
    option.time = element.Or("isTimeLimit", 0.0f);
    option.autoSelect = element.Or("autoSelect", false);
    option.value = element.Or("Value", 0);
    option.aniType = IdeaData::AnimationOf(element);
    option.itemSelelctList = ReadOptions(element);
    for (const auto& condition : element.Children("condition")) option.conditions.push_back(condition.Text("name"));
    // An option that replaces another keeps its place: A, B, A gives the second A, then B.
    const auto same = std::ranges::find(options, option.name, &IdeaData::SIdeaSelectInfo::name);
    (same == options.end() ? options.emplace_back() : *same) = std::move(option);
  }
  return options;
}

}

void IdeaData::ReadXML(const XmlFile& file, pugi::xml_node root) {
  for (const auto& element : TableElement(file, root).Children("Idea")) {
    // For reset it is the attribute's presence that counts, not its value.
    const SIdeaInfo idea{element.Int("ID"), element.Or("beHold", false), element.Has("reSet"), ReadOptions(element)};
    m_IdeaData[idea.ID] = idea;
  }
}

EAniamtion IdeaData::AnimationOf(const TableElement& element) {
  return ToolBox::GetEnumByValue<EAniamtion>(element.Or<std::string>("optionAnimeType", "move"));
}
