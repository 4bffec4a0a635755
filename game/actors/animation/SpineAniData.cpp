#include "game/actors/animation/SpineAniData.h"

void SpineAniData::SetBaseData(const std::string& text) {
  const XmlFile file("ActorData", text);
  m_AniEventData.clear();
  for (const auto node : file.Root().children("AniEventData"))
    FieldReader(file, node, FieldReader::Names::Loose).Read(m_AniEventData.emplace_back());
}

const AniEventData& SpineAniData::GetAniDataByName(const std::string& name) const {
  static const AniEventData none;
  for (const AniEventData& clip : m_AniEventData)
    if (clip.Name == name) return clip;
  return none;
}
