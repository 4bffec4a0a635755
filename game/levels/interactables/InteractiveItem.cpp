/*
 * Holds what all kinds of things share: setup from the place's data, hits, clips, looks, records,
 * and who has a thing in reach. A hit goes through BeHit to the functions that InitAddFunction
 * made, and a HurtFunction may answer with ChangeState. Fighter and thing refer to each other, the
 * fighter through _interactStateDic and _triggerList, the thing through m_Visitors. DoDisable
 * clears both sides, so code that puts a thing into a fighter's lists must also call Remember.
 */
#include "game/levels/interactables/InteractiveItem.h"

#include "engine/physics/Body.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/interactables/InteractOperateRegionEvent.h"
#include "game/script/ScriptMgr.h"

namespace {

constexpr float DragSpeed = 1.5f;
constexpr float Earshot = 14;

/// What a fighter does while it holds on to a thing of each sort.
constexpr std::pair<EInteractState, EActionState> StatesInUse[] = {
    {EInteractState::InLadder, EActionState::climbing},
    {EInteractState::InClimbWall, EActionState::climbingWall},
    {EInteractState::InSwing, EActionState::swing},
    {EInteractState::InBox, EActionState::drag}};

/// A thing that is shown again begins before its children do.
template <class T>
std::vector<T*> AllOf(const Object& object) {
  return object.GetAllBelow<T>(Object::Inactive::Included);
}

}

// --- its making

std::shared_ptr<InteractiveItemParam> InteractiveItem::MakeParam(const std::string& name, Vector3 position, int assetID,
                                                                 Clips clips) {
  auto param = std::make_shared<InteractiveItemParam>();
  param->AssetID = assetID;
  param->_assetPath = param->_assetTempletPath = name;
  param->_postion = position;
  // One slot for each state, which works as long as Die is the last of the enum. A state without a
  // clip keeps an empty name, and Play skips it.
  param->_spineName.resize(size_t(EState::Die) + 1);
  for (const auto& [state, clip] : clips) param->_spineName[size_t(state)] = clip;
  return param;
}

void InteractiveItem::InitAddFunction(const InteractCreateData& data) {
  // Copied before anything else, since LayOutFloors below and Shape later read BaseData and not
  // the argument.
  BaseData = data;
  _rig = Self().TryGet<Body>();
  if (Object* region = Self().TryChild("OperateTrigger"); region && data.OperateObj)
    region->GetOrAdd<InteractOperateRegionEvent>()->InitData(*this, *data.OperateObj);
  if (data.HurtObj) {
    m_AllFunction.push_back(std::make_unique<HurtFunction>(*this, *data.HurtObj));
    for (const EObjStateTag tag : data.HurtObj->BulletTags) Self().GetOrAdd<ObjStateTags>()->AddTag(tag);
  }
  if (!data.m_FloorData.empty()) LayOutFloors();
  ToolBox::SetActiveSafe(&Self(), data.BaseObj.Create == InteractCreateType::CreateOnEnter);
}

/// The template's edges become those of the place; spare ones shrink to nothing.
void InteractiveItem::LayOutFloors() const {
  auto floor = BaseData.m_FloorData.begin();
  // Edges and floors are paired in the order in which they are found. With three edges and two
  // floors the third edge shrinks; with more floors than edges the rest are not laid.
  for (EdgeCollider* edge : AllOf<EdgeCollider>(Self())) {
    if (floor == BaseData.m_FloorData.end()) {
      edge->SetPoints({{0, 0}, {0, 0}});
      continue;
    }
    edge->Self().SetLocalPosition(floor->Pos);
    edge->Self().m_Layer = floor->Layer;
    edge->SetPoints(floor->Points);
    edge->SetOffset(floor->Offset);
    ++floor;
  }
}

// The offset comes from BaseData, so InitAddFunction must have run before this; CreateWithBox
// keeps that order.
void InteractiveItem::Shape(Vector2 size) const {
  RootBox().SetSize(size);
  RootBox().SetOffset(BaseData.BaseObj.ObjPhy.Offset());
}

BoxCollider& InteractiveItem::RootBox() const { return Self().Get<BoxCollider>(); }

// --- its life

int InteractiveItem::GetLayer() const { return Layers::Number("InteractiveEvent"); }

void InteractiveItem::Init() {
  Actor::Init();
  Animation()->SetEarshot(Earshot);
  // The body is looked up in InitAddFunction, which CreateActor alone doesn't call, so there may
  // be none here.
  if (_rig) {
    _rig->FreezeRotation(true);
    if (auto* collider = Self().TryGet<Collider>()) {
      collider->SetFriction(0);
      collider->SetBounciness(0);
    }
  }
  if (const auto* tags = Self().TryGet<ObjStateTags>()) ActorParm()._materialType = ToText(tags->CurMaterial);
}

void InteractiveItem::DoUpdate() {
  if (!InOperateRect) return;
  for (const auto& function : m_AllFunction) function->DoUpdate();
}

/// Shown again, it is where it was hidden.
void InteractiveItem::DoDisable() {
  ActorParm()._postion = Postion();
  // The list is emptied before the loop, so anything that the loop sets off finds no visitors left
  // to handle twice.
  for (const auto& visitor : std::exchange(m_Visitors, {})) {
    if (!visitor) continue;
    // This asks whether the thing is in reach, so it has to come before the entries are erased. A
    // fighter is let go only if its action belongs to the sort by which it holds this thing.
    for (const auto& [sort, state] : StatesInUse)
      if (IsInReach(*visitor, sort) && visitor->CurActionState() == state)
        visitor->ActionStateSystem().CurState()->SetFinished(true);
    std::erase_if(visitor->_interactStateDic, [this](const auto& entry) { return entry.second == this; });
    std::erase(visitor->_triggerList, this);
  }
}

void InteractiveItem::AnimationMsg(const SpineEvent& event) {
  Actor::AnimationMsg(event);
  // Text with "sendMsg" in it is not run as a script here; the base class has been given every
  // event already.
  if (event.text.find("sendMsg") == event.text.npos) ScriptMgr::Instance().RunScript(event.text, this);
}

void InteractiveItem::OnTriggerEnter(Collider&) { UtilLog::Log("OwnRegion"); }

void InteractiveItem::DragDir(bool isRight) { _rig->SetVelocity({isRight ? DragSpeed : -DragSpeed, 0}); }
void InteractiveItem::DragStop() { _rig->SetVelocity({0, 0}); }

void InteractiveItem::BeHit(float damage) {
  // Hits don't depend on InOperateRect, as DoUpdate does.
  for (const auto& function : m_AllFunction) function->BeHurt(damage);
}

void InteractiveItem::Hide() const { ToolBox::SetActiveSafe(&Self(), false); }

bool InteractiveItem::Waited(float& counted, float time) {
  if (ScriptMgr::Instance().Pause()) return false;
  // Time past the limit is dropped. With a limit of 1 and frames of 0.4 the count goes 0.4, 0.8,
  // 1.2, which gives true and starts again from 0, not from 0.2.
  counted += Time::Delta();
  if (counted <= time) return false;
  counted = 0;
  return true;
}

// --- its look

void InteractiveItem::CheckAnimation() {
  const std::string& look = BaseData.m_SkeletonName;
  for (const Skeleton* skeleton : AllOf<Skeleton>(Self())) {
    // When a look is wanted, a skeleton without data can't be compared by name, and stays shown or
    // hidden as it was.
    if (!look.empty() && !skeleton->Data()) continue;
    const bool main = !look.empty() && skeleton->Data()->name == look;
    const bool second = !look.empty() && skeleton->Data()->name == BaseData.m_TriggerSkeletonName;
    ToolBox::SetActiveSafe(&skeleton->Self(), main || second);
    if (main && !BaseData.BaseObj.IsFacaRight) skeleton->Self().SetScale({-1, 1, 1});
  }
  // Without a skeleton name the loop above has hidden every skeleton, and a sprite is the look
  // instead. With one, all sprites are hidden.
  if (look.empty()) return CheckSprite();
  for (const Sprite* sprite : AllOf<Sprite>(Self())) ToolBox::SetActiveSafe(&sprite->Self(), false);
}

void InteractiveItem::CheckSprite() {
  for (Sprite* sprite : AllOf<Sprite>(Self())) {
    const bool shows = BaseData.m_Sprite && sprite->m_Picture && sprite->m_Picture->name == BaseData.m_Sprite->name;
    ToolBox::SetActiveSafe(&sprite->Self(), shows);
    if (shows) m_CurSprite = sprite;
  }
}

void InteractiveItem::Play(EState state, bool loop) const { Play(ActorParm()._spineName[size_t(state)], loop); }

void InteractiveItem::Play(const std::string& clip, bool loop) const {
  if (Animation() && !clip.empty()) Animation()->Play(clip, loop);
}

// --- its record, and other things

void InteractiveItem::SetState(EState state) {
  State = state;
  isGetLoad = true;
}

void InteractiveItem::RestoreOrHide(EState state) {
  // Unlike the base SetState this leaves isGetLoad alone.
  State = state;
  if (state == EState::Die) Hide();
}

bool InteractiveItem::IsUsedUp() const {
  // The test for 0 comes first because an unused thing without a limit would otherwise count as
  // used up, 0 >= 0. With a limit of 2 it is used up from the second use on.
  return BaseData.BaseObj.ShowTimes != 0 && CurShowTimes >= BaseData.BaseObj.ShowTimes;
}

void InteractiveItem::Record(EState state) const {
  // The state written is the one passed in, for the next visit; State itself doesn't change.
  InteractMgr::Instance().Record(ActorParm().ID, CurShowTimes, Postion(), state);
}

InteractiveItem* InteractiveItem::Find(int id) { return ActorObjectMgr::Instance().Get<InteractiveItem>(id); }

void InteractiveItem::SwitchControlled(EState state) const {
  for (const SRelateItemData& controlled : BaseData.RealtedObj.ControlID) Switch(controlled.ID, state);
}

/// Things may control each other in a circle. So until the first has passed its state on, each acts once.
void InteractiveItem::Switch(int id, EState state) const {
  // The ids that have acted in the chain now running, shared by all things. If 5 controls 6 and 6
  // controls 5, the list goes {5}, {5, 6}, and the call back to 5 is skipped. Only the outermost
  // call clears it; left filled, it would make later switches skip those ids.
  static std::vector<int64_t> acted;
  InteractiveItem* item = Find(id);
  if (!item) return;
  const bool first = acted.empty();
  if (first) acted.push_back(ActorParm().ID);
  if (std::ranges::count(acted, id) == 0) {
    acted.push_back(id);
    Guard(item->Name(), [&] { item->ChangeState(state); });
  }
  if (first) acted.clear();
}

// --- fighters

Character* InteractiveItem::CharacterOf(const Collider* collider) {
  return collider ? collider->Self().TryGet<Character>() : nullptr;
}

Character* InteractiveItem::HeroineOf(const Collider* collider) {
  Character* character = CharacterOf(collider);
  // Without a fighter and without a heroine both sides are null, and the result is still null.
  return character == MyPlayer::Instance() ? character : nullptr;
}

bool InteractiveItem::EnterReach(Character& character, EInteractState sort) {
  Ref<Actor>& held = character._interactStateDic[sort];
  // Also false if this very thing is there already; then neither the visitor list nor the prompt
  // is touched.
  if (held) return false;
  held = this;
  Remember(character);
  if (&character == MyPlayer::Instance()) ToolBox::SetActiveSafe(Self().TryChild("Prompt"), true);
  return true;
}

void InteractiveItem::LeaveReach(Character& character, EInteractState sort) {
  character._interactStateDic.erase(sort);
  if (&character == MyPlayer::Instance()) ToolBox::SetActiveSafe(Self().TryChild("Prompt"), false);
}

bool InteractiveItem::IsInReach(const Character& character, EInteractState sort) const {
  return character.InReach(sort) == this;
}

void InteractiveItem::Remember(Character& character) {
  // Drops visitors that are gone and this one's earlier entry, so a fighter stands in the list
  // once however often it returns. LeaveReach doesn't remove it, which is why DoDisable checks
  // what each visitor really holds.
  std::erase_if(m_Visitors, [&](const auto& visitor) { return !visitor || visitor == &character; });
  m_Visitors.push_back(&character);
}
