#pragma once
#include "engine/scene/Component.h"
#include "game/levels/interactables/InteractCreateData.h"

// What a placement can say of its thing. None of these does anything: NewInteractFactory reads them.

/// Every placement has one of these, or of the classes that add what some kinds need besides.
class InteractBaseObject : public Component {
 public:
  InteractBaseObject() { m_Data.ShowTimes = 1; }

  void Fields(auto& f) {
    f("Type", m_Data.Type);
    f("ID", m_Data.ID);
    f("IsFacaRight", m_Data.IsFacaRight);
    f("Create", m_Data.Create);
    f("ObjPhy", m_Data.ObjPhy);
    f("ShowTimes", m_Data.ShowTimes);
  }

  SBaseObjectData m_Data;
};

class RotateInteractObject : public InteractBaseObject {
 public:
  RotateInteractObject() { m_Data.RotationTag = 1; }

  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("RotateTag", m_Data.RotationTag);
  }
};

class PackageBoxInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("Script", m_Data.Script);
    f("PackageIcon", m_Data.OperateIcon);
    f("HardMode", m_Data.HardMode);
  }
};

class LadderInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("ClimbDir", m_Data.ClimbDir);
  }
};

class ThronInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("WaitTime", m_Data.WaitTime);
    f("WaitEndTime", m_Data.WaitEndTime);
    f("SpaceTime", m_Data.SpaceTime);
  }
};

class CrossbowInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("WaitTime", m_Data.WaitTime);
    f("SpaceTime", m_Data.SpaceTime);
    f("Direction", m_Data.Direction);
  }
};

class DeadwoodInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("WaitTime", m_Data.WaitTime);
  }
};

class StoneSpeaceInteractObject : public DeadwoodInteractObject {};

class FloorTrapInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("IsClockwise", m_Data.IsClockwise);
    f("Direction", m_Data.Direction);
  }
};

class BFZStickStageInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("ShowIcon", m_Data.ShowIcon);
    f("Active", m_Data.Active);
  }
};

class EchoInteractObject : public InteractBaseObject {
 public:
  void Fields(auto& f) {
    InteractBaseObject::Fields(f);
    f("Script", m_Data.Script);
    f("EndScript", m_Data.EndScript);
    f("OperateIcon", m_Data.OperateIcon);
  }
};

// --- what may stand beside it

/// Where the thing is in reach, or set off.
class InteractOperateRegion : public Component {
 public:
  void Fields(auto& f) { m_Data.Fields(f); }

  SOperateRegionData m_Data;
};

/// The thing can be hit.
class InteractHurt : public Component {
 public:
  void Fields(auto& f) {
    f("MaxHp", m_Data.MaxHp);
    f("ShowOtherHurt", m_Data.ShowOtherHurt);
    f("MaxTimes", m_Data.MaxTimes);
    f("bulletTags", m_Data.BulletTags);
  }

  SHurtData m_Data;
};

/// The thing has to do with others: <RelatedObject RelatedID="211,212" ControlID="202,3-2:290"/>
class RelatedObject : public Component {
 public:
  void Fields(auto& f) {
    f("RelatedID", m_Data.RelatedID);
    f("ControlID", m_Data.ControlID);
  }

  SRelatedObjData m_Data;
};
