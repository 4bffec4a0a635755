#pragma once
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// The ideas and their choices.
class IdeaData : public BaseData {
 public:
  void ReadXML(const XmlFile&, pugi::xml_node) override { NotBuilt(); }
};
