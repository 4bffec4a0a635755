#include "game/levels/interactables/boxes/PackageBox.h"

#include "engine/scene/Classes.h"
#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/Victory.h"
#include "game/core/ResourceMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/looks/ThingPrompt.h"
#include "game/progression/items/ItemData.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/pages/ShowTipsPage.h"

COMPONENT(PackageBox);

namespace {
constexpr float ReasonTime = 2;
constexpr float RewardTime = 0.2f;  // in which a quest adds what it has for her
}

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
  if (BaseData.BaseObj.Create == InteractCreateType::NoCreate && State != EState::Die) RecordRest();
}

/// The depth of its place in the record is how many of its things are gone.
void PackageBox::RecordRest() const {
  const bool isRevealed = BaseData.BaseObj.Create == InteractCreateType::NoCreate;
  InteractMgr::Instance().Record(ActorParm().ID, CurShowTimes, {Vector2(Postion()), float(m_Taken)},
                                 isRevealed ? EState::WaitForDie : EState::Orignal);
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
  m_OperateIcon->Get<ThingPrompt>().m_HelpsInFights = Gift().first == ItemID::Potion;
}

void PackageBox::RemoveIcon() {
  if (m_OperateIcon) m_OperateIcon->Destroy();
}

/// The thing and how many are left of it, when that is all that it has; else 0.
std::pair<int, int> PackageBox::Gift() const {
  constexpr std::string_view gift = "getItem(";
  const std::string_view script = BaseData.BaseObj.Script;
  if (!script.starts_with(gift) || script.find(')') + 1 != script.size()) return {0, 0};
  const ScriptParams params(script.substr(gift.size(), script.size() - gift.size() - 1));
  return params.Count() == 2 ? std::pair(params.Int(0), params.Int(1) - m_Taken) : std::pair(0, 0);
}

/// What isn't there a second time is hers from then on, so the script ends with a save. She would go on from where it
/// lay: wherever she is by now, there is ground.
void PackageBox::RunGift(const std::string& script) const {
  const auto list = ScriptMgr::Instance().RunScriptByJudgeString(script);
  const auto& levels = LevelMgr::Instance();
  if (list && IsUsedUp())
    list->AddText(fmt::format("wait({})->autoSave({},{},{},{})", RewardTime, levels.m_Level, levels.m_Part, Postion().x,
                              Postion().y));
}

/// It is taken before its script runs, which may save the game or leave the place. She reads when nobody can strike her
/// meanwhile.
void PackageBox::OnKeyEvent() {
  if (State == EState::Die) return;
  const bool isWriting = BaseData.BaseObj.Script.find("showReadText") != std::string::npos;
  if (isWriting && SheHasToFight())
    return ShowTipsPage::Tell("NoMenuInFights", ReasonTime, [] { return !SheHasToFight(); });

  const auto [id, amount] = Gift();
  const std::string script = amount > 0 ? fmt::format("getItem({},{})", id, amount) : BaseData.BaseObj.Script;
  if (const int room = PackageMgr::Instance().RoomFor(id); room < amount) {  // the rest stays there
    m_Taken += room;
    RecordRest();
    ScriptMgr::Instance().RunScript(script);
    return;
  }
  ChangeState(EState::Die);
  RunGift(script);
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
  m_Taken = 0;
  const float taken = InteractMgr::Instance().GetDataPos(ActorParm().ID).z;
  if (taken >= 1 && taken < float(Gift().second)) m_Taken = int(taken);
  if (state == EState::WaitForDie) ToolBox::SetActiveSafe(&Self(), true);
}
