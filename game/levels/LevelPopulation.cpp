/*
 * Turns what the current part has marked into living actors, things, triggers and points.
 * CreateObjectsByCreateOnEnter runs the steps one after another on m_CurPartObj, which must stand
 * by then, as the steps use it untested. They share one space of ids, held by the actors'
 * dictionary and m_Monsterdatas, and IsFree asks both before something is made. A mark that fails
 * a check is complained of and left out, and the loop goes on with the next. AskForActors reads
 * the same factories but creates nothing; it just starts loading their templates.
 */
#include <set>

#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterBaseData.h"
#include "game/core/ResourceMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/BFZStickStageOne.h"
#include "game/levels/interactables/Point.h"
#include "game/levels/interactables/Trigger.h"
#include "game/levels/interactables/boxes/Box.h"
#include "game/levels/interactables/boxes/PackageBox.h"
#include "game/levels/interactables/obstacles/AirThron.h"
#include "game/levels/interactables/obstacles/Door.h"
#include "game/levels/interactables/switches/BaseTrigger.h"
#include "game/levels/interactables/switches/CanOpenTrap.h"
#include "game/levels/interactables/switches/DestoryTrigger.h"
#include "game/levels/interactables/switches/RotateTrap.h"
#include "game/levels/interactables/traps/Crossbow.h"
#include "game/levels/interactables/traps/DeadWood.h"
#include "game/levels/interactables/traps/DropTrap.h"
#include "game/levels/interactables/traps/FloorTrap.h"
#include "game/levels/interactables/traps/RollStone.h"
#include "game/levels/interactables/traps/StoneSpeace.h"
#include "game/levels/interactables/traps/StoneTrap.h"
#include "game/levels/interactables/traps/Thron.h"
#include "game/levels/interactables/traversal/ClimbWall.h"
#include "game/levels/interactables/traversal/JumpBox.h"
#include "game/levels/interactables/traversal/Ladder.h"
#include "game/levels/interactables/traversal/StepWall.h"
#include "game/levels/interactables/traversal/SwingPoint.h"
#include "game/levels/markers/NewInteractFactory.h"
#include "game/monsters/Ways.h"
#include "game/presentation/audio/TickMusicControl.h"
#include "game/presentation/effects/ParicleLifeControl.h"
#include "game/tables/BaseDataMananger.h"

// What a place has marked comes to life.

namespace {

InteractiveItem* CreateThing(const InteractCreateData& data) {
  switch (data.BaseObj.Type) {
    case InteractType::Box:
      return Box::CreateBoxTemp(data);
    case InteractType::SwingPoint:
      return SwingPoint::CreateSwingPointTemp(data);
    case InteractType::Ladder:
      return Ladder::CreateLadderTemp(data);
    case InteractType::JumpBox:
      return JumpBox::CreateJumpBoxTemp(data);
    case InteractType::Door:
      return Door::CreateDoorTemp(data);
    case InteractType::ClimbWall:
      return ClimbWall::CreateClimbWallTemp(data);
    case InteractType::Thron:
      return Thron::CreateThronTemp(data);
    case InteractType::DestoryTrigger:
      return DestoryTrigger::CreateDestoryTriggerTemp(data);
    case InteractType::RollStone:
      return RollStone::CreateRollStoneTemp(data);
    case InteractType::DropTrap:
      return DropTrap::CreateDropTrapTemp(data);
    case InteractType::StoneTrap:
      return StoneTrap::CreateStoneTrapTemp(data);
    case InteractType::FloorTrap:
      return FloorTrap::CreateFloorTrapTemp(data);
    // Both sides have one maker. It gets the whole data, so the side can still be read from the
    // type.
    case InteractType::StepWallLeft:
    case InteractType::StepWallRight:
      return StepWall::CreateStepWallTemp(data);
    case InteractType::RotateTrap:
      return RotateTrap::CreateRotateTrapTemp(data);
    case InteractType::CanOpenTrap:
      return CanOpenTrap::CreateCanOpenTrapTemp(data);
    case InteractType::BaseTrigger:
      return BaseTrigger::CreateBaseTriggerTemp(data);
    case InteractType::PackageBox:
      return PackageBox::CreatePackageBox(data);
    case InteractType::BFZStickStageOne:
      return BFZStickStageOne::CreateBFZSceneStickTemp(data);
    case InteractType::Crossbow:
      return Crossbow::CreateCrossbow(data);
    case InteractType::StoneSpeace:
      return StoneSpeace::CreateStoneSpeace(data);
    case InteractType::DeadWood:
      return DeadWood::CreateDeadWood(data);
    case InteractType::AirThron:
      return AirThron::CreateAirThron(data);
    // An echo is no object that could be made here, so the caller gets null for it.
    case InteractType::Echo:
      break;
  }
  return nullptr;
}

/// These go by their clips: without a skeleton they would be unseen, and never get anywhere.
bool NeedsSkeleton(InteractType type) {
  using enum InteractType;
  // A type listed here is refused when its placement names no skeleton; for the others an empty
  // name is no fault.
  constexpr InteractType kinds[] = {Door,       Thron,    StoneTrap,   FloorTrap, RotateTrap,
                                    PackageBox, Crossbow, StoneSpeace, DeadWood,  AirThron};
  return std::ranges::count(kinds, type) > 0;
}

/// What is wrong with the look that a placement asks for; empty when it can be had.
std::string FaultOfLook(const InteractCreateData& data) {
  // With no name given, a Door yields "it has no skeleton" and is left out, while a Box yields an
  // empty text and is made.
  if (data.m_SkeletonName.empty()) return NeedsSkeleton(data.BaseObj.Type) ? "it has no skeleton" : "";
  const std::string kind = ToText(data.BaseObj.Type);
  // The template bears the name of the type. Skeletons that are switched off in it count as well,
  // so a placement may ask for a look that the template does not show by itself.
  if (const auto actor = ResourceMgr::Instance().Load<Template>(ResourceType::Actor, kind))
    for (const Skeleton* look : actor->Root().GetAllBelow<Skeleton>(Object::Inactive::Included))
      if (look->Data() && look->Data()->name == data.m_SkeletonName) return "";
  // A template that could not be loaded ends here too, with the same words as one that lacks the
  // skeleton.
  return fmt::format("Actor/{} has no skeleton {}", kind, data.m_SkeletonName);
}

/// Whether a thing controls itself, or one that does so in turn. The pairs are who controls whom.
bool ControlsItself(int thing, const std::vector<std::pair<int, int>>& controls) {
  // Both the queue and the memory of who was seen. From 1 with the pairs 1-2, 2-3, 3-1 it grows to
  // 1, 2, 3, and then 3 leads back to 1: true. With 3-2 in place of 3-1 nothing new is added and
  // the loop ends: false.
  std::vector<int> reached = {thing};
  // Goes by index because push_back below may move the elements, which would break an iterator.
  for (size_t i = 0; i < reached.size(); ++i)
    for (const auto& [one, other] : controls) {
      if (one != reached[i]) continue;
      // Must come before the test for known ones: the thing itself is in the list from the start
      // and would be passed over.
      if (other == thing) return true;
      if (std::ranges::count(reached, other) == 0) reached.push_back(other);
    }
  return false;
}

// Null when the part lacks the child and also when the child lacks the component; callers take
// both as "nothing marked".
template <class T>
T* Source(const Object& part, const char* child) {
  const Object* object = part.TryChild(child);
  return object ? object->TryGet<T>() : nullptr;
}

}

// The set joins equal names, so five monsters with one asset path cost one request, and it also
// sorts them. Kinds without character data are passed over silently here; CreateFromFactory
// complains of them when their turn comes.
std::vector<std::shared_ptr<AssetRequest<Template>>> LevelMgr::AskForActors() const {
  std::set<std::string> names;
  for (const char* child : {"MonsterFactory", "NPCFactory"})
    if (const auto* factory = Source<MonsterFactory>(*m_CurPartObj, child))
      for (const MonsterCreateData& placed : factory->GetAllMonster())
        if (const auto* data = BaseDataMananger::Instance().GetCharacterData(placed.Type)) {
          ActorParm parm;
          data->Fill(parm);
          names.insert(parm._assetPath);
        }
  if (const auto* factory = Source<NewInteractFactory>(*m_CurPartObj, "NewInteractFactory"))
    for (const InteractCreateData& placed : factory->GetOnStartInteraction()) names.insert(ToText(placed.BaseObj.Type));

  std::vector<std::shared_ptr<AssetRequest<Template>>> requests;
  for (const std::string& name : names)
    requests.push_back(Assets::LoadLater<Template>(ResourceMgr::PathOf(ResourceType::Actor, name)));
  return requests;
}

// The old entries go first, or IsFree would take the ids of the last part for taken. The order
// also decides who keeps an id given twice: a monster wins over a thing, and a thing over a
// trigger. The survey of the ways comes last, when the things have been made.
void LevelMgr::CreateObjectsByCreateOnEnter() {
  m_Monsterdatas.clear();
  CreateMonsterFromFactory();
  CreateNPCFromFactory();
  CreateNewInteractionFromFactory();
  CreateTriggerFromTriggerRoot();
  TickMusicControl::AddBelow(m_CurPartObj->TryChild("MusicRoot"));
  CreateSenceEffect();
  Ways::Survey();
}

// Asks but reserves nothing, so a caller has to create the holder before it asks for the next id.
// An entry in the dictionary whose object is gone counts as free.
bool LevelMgr::IsFree(int id) const {
  const auto* holder = ActorObjectMgr::Instance().ObjDic().Find(id);
  const bool taken = (holder && *holder) || m_Monsterdatas.contains(id);
  if (taken) Complain(id, "this id is given twice");
  return !taken;
}

void LevelMgr::CreateFromFactory(const char* child) {
  const auto* factory = Source<MonsterFactory>(*m_CurPartObj, child);
  if (!factory) return;
  for (const MonsterCreateData& placed : factory->GetAllMonster()) {
    if (!IsFree(placed.ID)) continue;
    if (!BaseDataMananger::Instance().GetCharacterData(placed.Type)) {
      Complain(placed.ID, fmt::format("there is no kind of monster \"{}\"", placed.Type));
      continue;
    }
    // Noted before Spawn, so the entry stays even when Spawn yields nothing. From here on IsFree
    // refuses the id to later marks.
    m_Monsterdatas[placed.ID] = placed;
    // who is called later waits in the pool
    if (placed.Spawn() && placed.Create == MonsterObject::CreateType::NoCreate)
      ActorObjectMgr::Instance().Destroy(placed.ID);
  }
}

void LevelMgr::CreateNewInteractionFromFactory() {
  const auto* factory = Source<NewInteractFactory>(*m_CurPartObj, "NewInteractFactory");
  if (!factory) return;
  // A copy, since the links are filled in below and the factory's own data must stay as they are.
  std::vector<InteractCreateData> placements = factory->GetOnStartInteraction();
  const auto linksOf = [](InteractCreateData& data) {
    return std::array{&data.RealtedObj.RelatedID, &data.RealtedObj.ControlID};
  };

  for (InteractCreateData& data : placements) {
    for (auto* links : linksOf(data))
      for (SRelateItemData& link : *links)
        if (link.Level == 0 && link.Part == 0) link = {m_Level, m_Part, link.ID};
    const int id = data.BaseObj.ID;
    // A placement with a faulty look does not get as far as IsFree. It takes no id, so a later one
    // with the same id can still be made.
    if (const std::string fault = FaultOfLook(data); !fault.empty())
      Complain(id, fault);
    else if (IsFree(id))
      Guard(fmt::format("place {}: {}", PartKey(m_Level, m_Part), id), [&] { CreateThing(data); });
  }

  // A second pass, because a link may name a thing that stands later in the list. Links to other
  // places are passed over, as their things are not here to be found. The link itself is kept,
  // even after a complaint.
  for (InteractCreateData& data : placements)
    for (const auto* links : linksOf(data))
      for (const auto& [level, part, id] : *links)
        if (IsCurrent(level, part) && !ActorObjectMgr::Instance().Get<InteractiveItem>(id))
          Complain(data.BaseObj.ID, fmt::format("it names {}, which is no thing of this place", id));

  // Who controls whom within this place. If 11 and 12 control each other, both are complained of;
  // a 10 that controls 11 is not, for no chain leads back to it. The things stay as made.
  std::vector<std::pair<int, int>> controls;
  for (const InteractCreateData& data : placements)
    for (const auto& [level, part, id] : data.RealtedObj.ControlID)
      if (IsCurrent(level, part)) controls.emplace_back(data.BaseObj.ID, id);
  for (const InteractCreateData& data : placements)
    if (ControlsItself(data.BaseObj.ID, controls))
      Complain(data.BaseObj.ID, "it controls itself, or others that control it");
}

void LevelMgr::CreateTriggerFromTriggerRoot() {
  const auto* root = Source<TriggerRoot>(*m_CurPartObj, "TriggerRoot");
  if (!root) return;
  for (const SceneTriggerData& data : root->GetAllTrigger()) {
    if (!IsFree(data.ID)) continue;
    // A trigger that is not to be there on entering is made all the same, but inactive, so its id
    // is taken from the start.
    Trigger::CreateTriggerTemp(data)->Self().SetActive(data.Create == ScenePointData::CreateType::CreateOnEnter);
    // The look hangs below the part and not below the trigger, so it is there even while the
    // trigger is inactive.
    if (data.Look) data.Look->Instantiate(m_CurPartObj.Get())->SetPosition(data.Pos);
  }
  // Points come after the triggers and share their ids: a point with the id of a trigger is left
  // out.
  for (const ScenePointData& data : root->GetAllPoint())
    if (IsFree(data.ID)) Point::CreatePointTemp(data);
}

void LevelMgr::CreateSenceEffect() const {
  // An effect that already has its control keeps it, so a second call adds nothing.
  for (const SenceEffectControl* effect : m_CurPartObj->GetAllBelow<SenceEffectControl>())
    if (!effect->Self().TryGet<ParicleLifeControl>()) effect->Self().Add<ParicleLifeControl>()->Init(true);
}
