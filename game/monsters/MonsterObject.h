#pragma once
#include <string>

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

/// Marks where a monster stands in a place. It lies right below a factory (MonsterFactory.h), which takes it away:
///
///   <object name="Watchman" position="30,6.8"><MonsterObject Type="QJSwordman" ID="1" IsFaceRight="false"/></object>
class MonsterObject : public Component {
 public:
  using MonsterType = std::string;  // the name of a character record
  /// NoCreate: it is only remembered, for a script to call it by its id.
  enum class CreateType { CreateOnEnter, NoCreate };

  void Fields(auto& f) {
    f("IntoFightName", IntoFightName);
    f("IdleName", IdleName);
    f("Type", Type);
    f("Create", Create);
    f("ID", ID);
    f("SkillCD", SkillCD);
    f("IsFaceRight", IsFaceRight);
    f("IsCreate", IsCreate);
  }

  std::string IntoFightName, IdleName;  // clips; empty: the usual ones
  MonsterType Type;
  CreateType Create{};
  int ID = 0;  // 0: one more than the highest before it
  float SkillCD = 0;
  bool IsFaceRight = false;
  bool IsCreate = false;
};
ENUM_NAMES(MonsterObject::CreateType, CreateOnEnter, NoCreate)
