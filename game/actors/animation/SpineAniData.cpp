/*
 * Builds a skeleton's table of clip events from XML and looks clips up by name. Read takes the
 * file's own clips first, then those of the table it is like, then the Clips rules. AddIfNew keeps
 * the first of a name, so the earlier source wins.
 */
#include "game/actors/animation/SpineAniData.h"

#include "engine/scene/files/Assets.h"

namespace {

constexpr int LongestLikeness = 8;  // of tables that are like each other: more can only be a circle

}

void SpineAniData::SetBaseData(const std::string& text) {
  m_AniEventData.clear();
  Read(text, 0);
}

void SpineAniData::Read(const std::string& text, int depth) {
  const XmlFile file("ActorData", text);
  for (const auto node : file.Root().children("AniEventData")) {
    AniEventData clip;
    FieldReader(file, node, FieldReader::Names::Loose).Read(clip);
    AddIfNew(std::move(clip));
  }
  if (const std::string like = file.Root().attribute("like").value(); !like.empty()) {
    const auto other = Assets::Load<TextAsset>("Config/ActorData/" + like);
    // A chain may take eight steps; the table reached by the eighth may not name another.
    if (!other || depth == LongestLikeness) throw ContentError("a table of events cannot be like " + like);
    XmlFile(fmt::format("Config/ActorData/{}.xml", like), other->text);  // or else this one gets the blame for it
    Read(other->text, depth + 1);
  }
  for (const auto node : file.Root().children("Clips")) {
    const std::string prefix = node.attribute("name").value(), others = node.attribute("as").value();
    // Walks a copy, since AddIfNew appends to the list. With name W2_ and as W1_, the events of
    // W1_jump_3 also serve W2_jump_3.
    for (const AniEventData& other : std::vector(m_AniEventData))
      if (other.Name.starts_with(others)) AddIfNew({prefix + other.Name.substr(others.size()), other.EventList});
  }
}

void SpineAniData::AddIfNew(AniEventData clip) {
  if (GetAniDataByName(clip.Name).Name.empty()) m_AniEventData.push_back(std::move(clip));
}

const AniEventData& SpineAniData::GetAniDataByName(const std::string& name) const {
  // Static, so that the reference returned for an unknown clip stays valid.
  static const AniEventData none;
  for (const AniEventData& clip : m_AniEventData)
    if (clip.Name == name) return clip;
  return none;
}
