#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "game/actors/ObjStateTags.h"

struct Picture;

/// The kinds of things. Each is made from the actor template of its name.
enum class InteractType {
  Box,
  SwingPoint,
  Ladder,
  JumpBox,
  Door,
  ClimbWall,
  Thron,
  DestoryTrigger,
  RollStone,
  DropTrap,
  StoneTrap,
  FloorTrap,
  StepWallLeft,
  StepWallRight,
  RotateTrap,
  CanOpenTrap,
  BaseTrigger,
  PackageBox,
  BFZStickStageOne,
  Crossbow,
  StoneSpeace,
  DeadWood,
  AirThron,
  Echo
};
ENUM_NAMES(InteractType, Box, SwingPoint, Ladder, JumpBox, Door, ClimbWall, Thron, DestoryTrigger, RollStone, DropTrap,
           StoneTrap, FloorTrap, StepWallLeft, StepWallRight, RotateTrap, CanOpenTrap, BaseTrigger, PackageBox,
           BFZStickStageOne, Crossbow, StoneSpeace, DeadWood, AirThron, Echo)

/// NoCreate: it is there, but hidden until a script shows it.
enum class InteractCreateType { CreateOnEnter, NoCreate };
ENUM_NAMES(InteractCreateType, CreateOnEnter, NoCreate)

enum class PhysicType { Rect, Cicle };
ENUM_NAMES(PhysicType, Rect, Cicle)

/// The side from which a ladder is climbed.
enum class EClimbDir { Left, Right, Normal };
ENUM_NAMES(EClimbDir, Left, Right, Normal)

enum class EDir { UP, DOWN, LEFT, RIGHT };
ENUM_NAMES(EDir, UP, DOWN, LEFT, RIGHT)

/// A box or a disc, as seen from its thing.
struct PhyShap {
  PhysicType phyType = PhysicType::Rect;
  float width = 0, height = 0, offsetX = 0, offsetY = 0, radius = 0;

  Vector2 Size() const { return {width, height}; }
  Vector2 Offset() const { return {offsetX, offsetY}; }
  void Fields(auto& f) {
    f("phyType", phyType);
    f("width", width);
    f("height", height);
    f("offsetX", offsetX);
    f("offsetY", offsetY);
    f("radius", radius);
  }
};
using SOperateRegionData = PhyShap;

struct SBaseObjectData {
  InteractType Type = InteractType::Box;
  int ID = 0;
  bool IsFacaRight = true;
  InteractCreateType Create = InteractCreateType::CreateOnEnter;
  PhyShap ObjPhy;
  Vector3 Pos{0, 0, 0};
  Vector3 Scale{0, 0, 0};  // of its skeleton
  int ShowTimes = 0;       // how often it can be used; 0: without end

  // --- what only some kinds have
  int RotationTag = 0;  // the position in which a turning piece is right
  std::string Script, EndScript, OperateIcon;
  EClimbDir ClimbDir = EClimbDir::Normal;
  float WaitTime = 0, WaitEndTime = 0, SpaceTime = 0;  // before it begins, while it is out, between two times
  EDir Direction = EDir::UP;
  bool IsClockwise = false;
  bool ShowIcon = false, Active = false;
  bool HardMode = false;
};

/// What a thing takes. Without any limit it hears of each hit and never breaks.
struct SHurtData {
  float MaxHp = 0;
  bool ShowOtherHurt = false;
  int MaxTimes = 0;
  std::vector<EObjStateTag> BulletTags;  // by which hits find it
};

/// A thing of any place. Files write "202" for one of the same place, and "3-2:290" for one of level 3, part 2.
struct SRelateItemData {
  int Level = 0, Part = 0, ID = 0;

  void Fields(auto& f) {
    f("Level", Level);
    f("Part", Part);
    f("ID", ID);
  }
};
bool FromText(std::string_view text, SRelateItemData& item);

struct SRelatedObjData {
  std::vector<SRelateItemData> RelatedID;  // the others of its group
  std::vector<SRelateItemData> ControlID;  // what it switches
};

/// A line to stand on.
struct SFloorPointData {
  int Layer = 0;
  std::vector<Vector2> Points;
  Vector3 Pos{0, 0, 0};
  Vector2 Offset{0, 0};
};

/// All that a place says of one of its things.
struct InteractCreateData {
  SBaseObjectData BaseObj;
  std::optional<SOperateRegionData> OperateObj;
  std::optional<SHurtData> HurtObj;
  SRelatedObjData RealtedObj;
  std::shared_ptr<Picture> m_Sprite;  // which of its template's looks it has: this picture, or these skeletons
  std::string m_SkeletonName, m_TriggerSkeletonName;
  std::vector<SFloorPointData> m_FloorData;
};
