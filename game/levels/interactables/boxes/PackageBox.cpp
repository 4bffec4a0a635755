#include "game/levels/interactables/boxes/PackageBox.h"

#include "engine/scene/Classes.h"
#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/ResourceMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/looks/ThingPrompt.h"
#include "game/script/ScriptMgr.h"

COMPONENT(PackageBox);

PackageBox* PackageBox::CreatePackageBox(const InteractCreateData& data) {
  return CreateWithBox<PackageBox>(data, {{EState::Orignal, "idle"}, {EState::Die, "pickUp"}});
}

void PackageBox::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  const GameLevel level = MyPlayer::Instance()->getGameLevel();
  const bool tooEasy = BaseData.BaseObj.HardMode && (level == GameLevel::Easy || level == GameLevel::Normal);
  if (tooEasy || (State == EState::Die && IsUsedUp())) return Hide();
  Play(EState::Orignal, true);
}

/// One that a script has brought to light stays there, until it is taken.
void PackageBox::DoEnable() {
  InteractiveItem::DoEnable();
  if (BaseData.BaseObj.Create == InteractCreateType::NoCreate && State != EState::Die) Record(EState::WaitForDie);
}

void PackageBox::DoDisable() {
  InteractiveItem::DoDisable();
  RemoveIcon();
}

void PackageBox::OnTriggerStay(Collider& other) {
  Character* heroine = HeroineOf(&other);
  if (heroine && State != EState::Die && EnterReach(*heroine, EInteractState::PackageBox)) ShowIcon();
}

void PackageBox::OnTriggerExit(const Ref<Collider>& other) {
  Character* heroine = HeroineOf(other.Get());
  if (!heroine || !IsInReach(*heroine, EInteractState::PackageBox)) return;
  LeaveReach(*heroine, EInteractState::PackageBox);
  RemoveIcon();
}

void PackageBox::ShowIcon() {
  RemoveIcon();
  const std::string path = "UI/Page/ControllIcon/" + BaseData.BaseObj.OperateIcon + ThingPrompt::DeviceSuffix();
  const auto icon = ResourceMgr::Instance().Load<Template>(path);
  if (!icon) return LevelMgr::Instance().Complain(BaseData.BaseObj.ID, "there is no icon " + path);
  m_OperateIcon = icon->Instantiate(&Self());
  m_OperateIcon->SetLocalPosition({0, BaseData.BaseObj.ObjPhy.height, 0});
}

void PackageBox::RemoveIcon() {
  if (m_OperateIcon) m_OperateIcon->Destroy();
}

/// It is taken before its script runs, which may save the game or leave the place.
void PackageBox::OnKeyEvent() {
  if (State == EState::Die) return;
  ChangeState(EState::Die);
  ScriptMgr::Instance().RunScriptByJudgeString(BaseData.BaseObj.Script);
}

void PackageBox::ChangeState(EState state) {
  State = state;
  if (state != EState::Die) return;
  ++CurShowTimes;
  Play(EState::Die);
  RecordUse();
  RemoveIcon();
}

void PackageBox::OnAnimationEnd() {
  if (State == EState::Die) Hide();
}

void PackageBox::SetState(EState state) {
  RestoreOrHide(state);
  if (state == EState::WaitForDie) ToolBox::SetActiveSafe(&Self(), true);
}
