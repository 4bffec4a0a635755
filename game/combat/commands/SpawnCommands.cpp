/*
 * Gives scripts their commands for creating, switching on and removing monsters and scene objects,
 * and one test of distance. A monster is made in one of two ways: by id from the placements of the
 * current level, or by kind from the character table, with place, facing and clips taken from the
 * script line. Both createMonsterList and repeatCreateMonster look for a monster with the same id
 * first and switch that one on rather than make a second. Waves and delayed monsters are left to
 * MonsterCreateMgr.
 */
#include <glm/geometric.hpp>

#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/Trigger.h"
#include "game/monsters/Monster.h"
#include "game/monsters/MonsterCreateMgr.h"
#include "game/monsters/MonsterFactory.h"
#include "game/script/ScriptMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"

// What brings monsters and things of a place into play, and takes them out of it.

namespace {

// --- monsters

/// True when there is one with this id already; it is switched on.
bool Reactivate(int id) {
  Monster* there = Monster::Find(id);
  if (there) ToolBox::SetActiveSafe(&there->Self(), true);
  return there;
}

void CreatePlaced(int id) {
  // The order matters: when ComesLater answers true, Reactivate isn't reached, so an existing
  // monster with that id isn't switched on early either.
  if (MonsterCreateMgr::Instance().ComesLater(id) || Reactivate(id)) return;
  const auto& placements = LevelMgr::Instance().Monsterdatas();
  const auto found = placements.find(id);
  // An unknown id is logged and skipped; a caller with a list goes on to the next id.
  if (found == placements.end()) return Log::Error("this place has no monster {}", id);
  found->second.Spawn();
}

/// The kind is the second argument; its two clips and perhaps a cool-down are the last ones.
void CreateOfKind(const ScriptParams& param, Vector3 position, bool faceRight, size_t clips) {
  const auto* record = BaseDataMananger::Instance().GetCharacterData(param.Text(1));
  if (!record) return Log::Error("there is no kind of monster {}", param.Text(1));
  // With clips = 4, arguments 4 and 5 are the clips and 6 is the cool-down, read only when there
  // are at least seven arguments; otherwise it is 0.
  Monster::CreateMonsterTemp(param.Int(0), record, position, faceRight, param.Text(clips), param.Text(clips + 1),
                             param.Count() > clips + 2 ? param.Float(clips + 2) : 0);
}

bool CreateMonsterList(const ScriptCaller&, const ScriptParams& param) {
  // Without a current part nothing is created and the result is false. Past this check it is true,
  // even if some ids had no placement.
  if (!LevelMgr::Instance().CurPartObj()) return false;
  for (size_t i = 0; i < param.Count(); ++i) CreatePlaced(param.Int(i));
  return true;
}

/// Unless she has talked to it for this quest.
void CreateMonsterForOnce(const ScriptParams& param) {
  const BaseMission* mission = MissionMgr::Instance().GetBaseMissionById(param.Int(0));
  if (!mission) return Log::Error("there is no quest {}", param.Int(0));
  // The second argument serves twice: as the NPC the quest is asked about and as the id of the
  // placement.
  if (mission->CheckSmallTalkNPC(param.Int(1))) CreatePlaced(param.Int(1));
}

void CreateMonsterSequence(const ScriptParams& param) {
  // The first monster is placed before the manager gets the list, so ComesLater answers for it
  // from the state before this call.
  CreatePlaced(param.Int(1));
  MonsterCreateMgr::Instance().CreateMonsterCreateSequenceList(param);
}

void CreateMonsterRemain(const ScriptParams& param) {
  MonsterCreateMgr::Instance().CreateMonsterCreateRemainList(param);
}

void CreateMonster(const ScriptParams& param) {
  // The new monster stands where the actor named by argument 2 is; if there is no such actor,
  // nothing is made. Unlike repeatCreateMonster, this doesn't look for one with the same id.
  if (const Actor* at = param.AnyActor(2)) CreateOfKind(param, at->Postion(), param.Bool(3), 4);
}

bool RepeatCreateMonster(const ScriptCaller&, const ScriptParams& param) {
  // False means that an existing monster was switched on; true means that creation was tried, even
  // if the kind turned out to be unknown.
  if (Reactivate(param.Int(0))) return false;
  CreateOfKind(param, {param.Float(3), param.Float(4), 0}, param.Bool(2), 5);
  return true;
}

/// To the fight and to the waves it is as if it had died.
bool RemoveMonster(const ScriptCaller&, const ScriptParams& param) {
  Actor* actor = param.AnyActor(0);
  auto* monster = dynamic_cast<Monster*>(actor);
  // An actor that is no monster is left untouched, and the result just tells whether one was
  // found.
  if (!monster) return actor;
  const int64_t id = monster->Param().ID;
  // One that isn't ready is only reported to the manager by its id. A ready one that is still
  // alive goes through being hurt and dying, with its own id as the argument. One already dead
  // skips both, so its death isn't entered a second time; all three are destroyed below.
  if (!monster->IsReady()) {
    MonsterCreateMgr::Instance().CheckMonsterID(id);
  } else if (monster->CurActionState() != EActionState::dead) {
    monster->SetTokenStuck(monster->Param()._monsterType, false);
    monster->HurtEnter(id);
    monster->DeadEnter(id);
  }
  ActorObjectMgr::Instance().Destroy(id);
  return true;
}

// --- any actor

void RemoveSceneObject(const ScriptParams& param) {
  for (size_t i = 0; i < param.Count(); ++i) {
    Actor* actor = param.AnyActor(i);
    // A trigger does its own removal before it is switched off. Nothing is destroyed here, so
    // createSceneObjList is the counterpart.
    if (auto* trigger = dynamic_cast<Trigger*>(actor)) trigger->RemoveSecneObj();
    if (actor) ToolBox::SetActiveSafe(&actor->Self(), false);
  }
}

void CreateSceneObjList(const ScriptParams& param) {
  for (size_t i = 0; i < param.Count(); ++i)
    if (const Actor* actor = param.AnyActor(i)) ToolBox::SetActiveSafe(&actor->Self(), true);
}

/// She is nearer to the first than to the second.
bool IsMCCloseRAOrB(const ScriptCaller&, const ScriptParams& param) {
  const Actor *a = param.AnyActor(0), *b = param.AnyActor(1);
  const Vector2 heroine(MyPlayer::Instance()->Postion());
  // Depth is left out of the distances. At 3 and 5 the answer is true; at equal distances, or if
  // either actor is missing, it is false.
  return a && b && glm::distance(heroine, Vector2(a->Postion())) < glm::distance(heroine, Vector2(b->Postion()));
}

// Functions without a result go through Now; the others are registered directly, because their own
// result counts.
const bool spawnCommandsRegistered = ScriptMgr::Register({{"createMonsterList", CreateMonsterList},
                                                          {"createMonsterForOnce", Now<CreateMonsterForOnce>},
                                                          {"createMonsterSequence", Now<CreateMonsterSequence>},
                                                          {"createMonsterRemain", Now<CreateMonsterRemain>},
                                                          {"createMonster", Now<CreateMonster>},
                                                          {"repeatCreateMonster", RepeatCreateMonster},
                                                          {"removeMonster", RemoveMonster},
                                                          {"removeSceneObject", Now<RemoveSceneObject>},
                                                          {"createSceneObjList", Now<CreateSceneObjList>},
                                                          {"isMCCloseRAOrB", IsMCCloseRAOrB}});

}
