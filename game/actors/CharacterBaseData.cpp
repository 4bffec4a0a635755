/*
 * Reads a character's entry from XML, where each "info" node names in its type what it sets, and
 * copies part of it into the creation parameters. ReadXML has to run before Fill, or the defaults
 * are handed on.
 */
#include "game/actors/CharacterBaseData.h"

#include "game/actors/ActorParm.h"

void CharacterBaseData::ReadXML(const XmlFile& file, pugi::xml_node node) {
  m_name = file.Need(node, "name");
  for (const auto info : node.children("info")) {
    const std::string_view type = file.Need(info, "type");
    // An absent attribute leaves the value as it was; one that is there but can't be converted is
    // reported with its node.
    auto take = [&](const char* attribute, auto& value) {
      const auto found = info.attribute(attribute);
      if (found && !FromText(found.value(), value)) file.Fail(info, std::string(attribute) + " doesn't fit");
    };
    // For types that mean nothing without their value: here its absence is an error too.
    auto need = [&](auto& value) {
      file.Need(info, "value");
      take("value", value);
    };
    if (type == "AssetID") take("id", m_AssetID);
    if (type == "AssetPath") take("path", m_AssetPath);
    if (type == "AssetTemplatePath") take("path", m_AssetTemplatePath);
    if (type == "BehaviorTree") take("path", m_AIFile);
    if (type == "BehaviorTree_Hard") take("path", m_AIFile_Hard);
    if (type == "MaterialType") take("value", m_MaterialType);
    if (type == "Gravity") take("value", m_Gravity);
    if (type == "CanPushOther") need(m_CanPushOther);
    if (type == "ReboundBulletId") need(m_ReboundBulletId);
    if (type == "PushBox") {
      take("offsetX", m_PushOffset.x);
      take("offsetY", m_PushOffset.y);
      take("CenterOffsetX", m_PushCenterOffset.x);
      take("length", m_PushLength);
    }
  }
}

// Asset ID, gravity, CanPushOther and the AI files aren't copied; they have getters.
void CharacterBaseData::Fill(ActorParm& parm) const {
  parm._assetPath = m_AssetPath;
  parm._assetTempletPath = m_AssetTemplatePath;
  parm._materialType = m_MaterialType;
  parm._pushOffset = m_PushOffset;
  parm._pushCenterOffset = m_PushCenterOffset;
  parm._pushLength = m_PushLength;
  parm._reboundBulletId = m_ReboundBulletId;
}
