#pragma once
#include <initializer_list>
#include <memory>
#include <vector>

#include "engine/physics/ContactEvents.h"
#include "game/actors/Actor.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/levels/interactables/HurtFunction.h"
#include "game/levels/interactables/InteractCreateData.h"

class Body;
class Character;
class Sprite;
enum class EInteractState;

struct InteractiveItemParam : ActorParm {};

/// A thing of a place that can be used, pushed, climbed, set off or picked up.
///
/// As a place is entered each is created (InitAddFunction) and given the state that it was left in (SetState). Only
/// after that does it start (Init), so that others may switch it before it has a skeleton to play on.
class InteractiveItem : public Actor, public ContactEvents {
 public:
  /// What they mean beyond Orignal and Die is each kind's own matter. Slots hold their numbers.
  enum class EState { Orignal, WaitForActive, Active, Active2, BeHurt, WaitForDie, WaitForOriganal, Die };

  int GetLayer() const override;
  void Init() override;
  void DoUpdate() override;
  /// Hidden or destroyed, it is in nobody's reach, and who held on to it lets go.
  void DoDisable() override;
  /// What happens in its clips are lines of a script: that is how traps hurt.
  void AnimationMsg(const SpineEvent& event) override;
  void OnTriggerEnter(Collider&) override;

  /// Takes over what the place says of it.
  virtual void InitAddFunction(const InteractCreateData& data);
  /// A change during play.
  virtual void ChangeState(EState state) { State = state; }
  /// The state that it was left in.
  virtual void SetState(EState state);

  // --- what others do to it
  virtual void InOperateRegionEvent(Collider&) {}
  virtual void OutOperateRegionEvent(const Ref<Collider>&) {}
  virtual void OnKeyEvent() {}
  virtual void DragDir(bool isRight);
  virtual void DragStop();
  virtual void BeHit(float damage);
  /// It has broken or opened, and lets go of the arrows in it, though its pieces are still seen for a while.
  virtual bool DropsArrows() const { return false; }

  /// Of the looks that its template has, only the one that the place asks for shows.
  virtual void CheckAnimation();
  virtual void CheckSprite();
  /// The clip that its kind has for a state.
  void Play(EState state, bool loop = false) const;

  void Fields(auto& f) { f("InOperateRect", InOperateRect); }

  InteractCreateData BaseData;
  EState State = EState::Orignal;
  int CurShowTimes = 0;        // how often it was used
  bool InOperateRect = false;  // its functions are run in each frame

 protected:
  using Clips = std::initializer_list<std::pair<EState, const char*>>;

  /// The actor of a kind, at its place.
  template <class T>
  static T* CreateActor(int id, const std::string& name, Vector3 position, int assetID, Clips clips = {}) {
    T* item = ActorObjectMgr::Instance().Create<T>(id, MakeParam(name, position, assetID, clips));
    if (!item) throw std::runtime_error("there is no actor template " + name);
    item->SetPostion(position);
    return item;
  }
  /// The same with all that the place says of it.
  template <class T>
  static T* Create(const InteractCreateData& data, Clips clips = {}) {
    const SBaseObjectData& base = data.BaseObj;
    T* item = CreateActor<T>(base.ID, ToText(base.Type), base.Pos, base.ID, clips);
    item->InitAddFunction(data);
    return item;
  }
  /// The same, and its box has the size that the place says.
  template <class T>
  static T* CreateWithBox(const InteractCreateData& data, Clips clips = {}) {
    T* item = Create<T>(data, clips);
    item->Shape(data.BaseObj.ObjPhy.Size());
    return item;
  }
  void Shape(Vector2 size) const;
  BoxCollider& RootBox() const;

  void Play(const std::string& clip, bool loop = false) const;
  void Hide() const;
  /// Counts game time, but none while a menu is open; true, and from 0 again, once it is past this much.
  static bool Waited(float& counted, float time);

  // --- its uses, and its record
  bool IsUsedUp() const;
  void Record(EState state) const;
  /// Gone at the next visit when it is used up, else as new.
  void RecordUse() const { Record(IsUsedUp() ? EState::Die : EState::Orignal); }
  /// For SetState: what is recorded as dead doesn't show.
  void RestoreOrHide(EState state);

  /// Passes a state on to the things of this place that it controls.
  void SwitchControlled(EState state) const;
  /// Passes it on to one of them.
  void Switch(int id, EState state) const;
  static InteractiveItem* Find(int id);

  // --- fighters
  /// None for anything but a fighter's own box.
  static Character* CharacterOf(const Collider* collider);
  static Character* HeroineOf(const Collider* collider);
  /// Comes into a fighter's reach, unless another of its sort is there: false. The heroine sees its child "Prompt".
  bool EnterReach(Character& character, EInteractState sort);
  /// Empties that place in the fighter's reach.
  void LeaveReach(Character& character, EInteractState sort);
  bool IsInReach(const Character& character, EInteractState sort) const;
  /// This fighter may come to hold it in its reach or among its triggers.
  void Remember(Character& character);

  bool isGetLoad = false;  // it has a state of an earlier visit
  Ref<Body> _rig;
  Ref<Sprite> m_CurSprite;

 private:
  static std::shared_ptr<InteractiveItemParam> MakeParam(const std::string& name, Vector3 position, int assetID,
                                                         Clips clips);
  void LayOutFloors() const;

  std::vector<std::unique_ptr<BaseFunction>> m_AllFunction;
  std::vector<Ref<Character>> m_Visitors;
};
ENUM_NAMES(InteractiveItem::EState, Orignal, WaitForActive, Active, Active2, BeHurt, WaitForDie, WaitForOriganal, Die)
