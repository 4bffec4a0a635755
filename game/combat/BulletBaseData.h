#pragma once
#include "game/core/data/BaseData.h"

/// A template of hit boxes.
class BulletBaseData : public BaseData {
 public:
  void ReadXML(const XmlFile& file, pugi::xml_node node) override {
    if (!FromText(file.Need(node, "id"), m_iID)) file.Fail(node, "a bullet's id is a number");
  }
};
