#pragma once
#include "engine/base/Math.h"
#include "game/core/BaseData.h"

struct ActorParm;

/// What a character is made of: an entry of the table "CharacterParam". The heroine's is "MC".
class CharacterBaseData : public BaseData {
 public:
  void ReadXML(const XmlFile& file, pugi::xml_node node) override;
  /// Fills in what creation parameters take from here.
  void Fill(ActorParm& parm) const;

  const std::string& Name() const { return m_name; }
  int AssetID() const { return m_AssetID; }
  const std::string& AIFile() const { return m_AIFile; }
  const std::string& AIFile_Hard() const { return m_AIFile_Hard; }
  bool CanPushOther() const { return m_CanPushOther; }
  float GravityRatio() const { return m_Gravity; }

 private:
  std::string m_name;
  int m_AssetID = 0;
  std::string m_AssetPath, m_AssetTemplatePath;
  std::string m_AIFile, m_AIFile_Hard;
  std::string m_MaterialType;
  float m_Gravity = 0;
  bool m_CanPushOther = false;
  int m_ReboundBulletId = 0;
  Vector2 m_PushOffset{0, 0}, m_PushCenterOffset{0, 0};
  float m_PushLength = 0;
};
