/*
 * Turns the markers below a factory into records as it wakes; Spawn makes a monster from such a
 * record.
 */
#include "game/monsters/MonsterFactory.h"

#include "engine/scene/Classes.h"
#include "game/monsters/Monster.h"
#include "game/tables/BaseDataMananger.h"

COMPONENT(MonsterObject);
COMPONENT(MonsterFactory);
COMPONENT(NPCFactory);

Monster* MonsterCreateData::Spawn() const {
  return Monster::CreateMonsterTemp(ID, BaseDataMananger::Instance().GetCharacterData(Type), Pos, IsFaceRight,
                                    IntoFightName, IdleName, SkillCD);
}

void MonsterFactory::OnWake() {
  const std::vector<Object*> markers = Self().Children();
  int highest = 0;
  for (const Object* object : markers) {
    const auto& marker = object->Get<MonsterObject>();
    // ID 0 takes the number after the highest so far: markers with 0, 5, 0 become 1, 5, 6.
    highest = marker.ID == 0 ? highest + 1 : std::max(highest, marker.ID);
    Datas.push_back({marker.Type, marker.Create, object->Position(), marker.ID == 0 ? highest : marker.ID,
                     marker.IsFaceRight, marker.IntoFightName, marker.IdleName, marker.SkillCD});
  }
  // Only now, since the records are copied from the markers.
  for (Object* object : markers) object->Destroy();
}
