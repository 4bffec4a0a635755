/*
 * Makes a monster from its character record, sets it up, passes hits on to its health and its bar,
 * and winds it down at its end. CreateMonsterTemp fills a MonsterParam and has ActorObjectMgr
 * create the object; Init takes the table row, builds body, star and tree, hooks the monster to
 * EnemyMgr and finishes with Arrive. From then on its hurt and death events move it out of and
 * into the round of tokens, while Hold stops tree, animation and physics together. Death stops the
 * tree and lets go of the landing event; DoDisable ends the tree for good or until the next Init.
 */
#include "game/monsters/Monster.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/air/ActionStateFall.h"
#include "game/actors/states/air/ActionStateRoll.h"
#include "game/actors/states/attack/ActionStateAttack.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Ways.h"
#include "game/presentation/effects/Shadow.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/bars/SceneHpSilder.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/screen/ScreenRoom.h"

// A monster's life: how it is made, hit and ended. What it can be told to do stands in MonsterVerbs.cpp.

COMPONENT(Monster);

namespace {

constexpr int FramesBetweenLooksAround = 12;
constexpr int OverAll = 30;  // of the fight: figures, effects, numbers and bars
constexpr float ElbowRoom = 0.6f;
constexpr Bounds HerFigure{{-0.4f, 0}, {0.4f, 1.8f}};  // around her feet
constexpr float StarSpeed = 20;                        // a second
constexpr float SideStep = 0.25f, SideStepTime = 0.15f;
constexpr int GroundAttacks = 5, SkyAttacks = 3;
constexpr float EscapeRoom = 3;                               // it rolls away from a wall that is nearer
constexpr float ShortestEscape = 0.4f, LongestEscape = 0.8f;  // seconds

/// Monsters pass through each other, but who only stands about doesn't do so inside another.
void MakeRoom(Monster& monster) {
  const EActionState state = monster.CurActionState();
  const bool idle = state == EActionState::stand || state == EActionState::playAni;
  // A BigBOSS never steps aside; the others make room for themselves beside him.
  if (!idle || !monster.ActionPhysicsEx()->_IsGrounded || monster.Param()._grade == EMonsterGrade::BigBOSS) return;
  const auto& enemies = EnemyMgr::Instance().Enemies();
  const int64_t id = monster.Param().ID;
  // Who hasn't entered the fight, or has left it, stays where it is.
  if (std::ranges::count(enemies, id, &EnemyMgr::Enemy::id) == 0) return;
  for (const auto& other : enemies) {
    if (other.id == id || !other.monster) continue;
    const Vector3 apart = monster.Postion() - other.monster->Postion();
    if (std::abs(apart.x) >= ElbowRoom || std::abs(apart.y) >= ElbowRoom) continue;
    // At the very same x the ids decide, so that the two part: of 7 and 9, 9 goes right and 7
    // left. If both went the same way they would stay inside each other.
    const bool right = apart.x == 0 ? id > other.id : apart.x > 0;
    if (!Ways::IsAbyss(monster, right)) monster.ActionPhysicsEx()->Push(right ? SideStep : -SideStep, SideStepTime);
    // Only the first neighbour that is too close counts, so two of them can't push it both ways in
    // one look.
    return;
  }
}

constexpr std::pair<ESpineAni, const char*> Clips[] = {
    {ESpineAni::Idle, "W1_idle_1"},
    {ESpineAni::Walk, "W1_walk"},
    {ESpineAni::Run, "W1_run"},
    {ESpineAni::BackAway, "W1_backAway"},
    {ESpineAni::Attack, "W1_attack_1"},
    {ESpineAni::AttackUp, "W1_up_1"},
    {ESpineAni::Jump, "W1_jump"},
    {ESpineAni::Fall, "W1_fall"},
    {ESpineAni::TouchGround, "W1_touchGround"},
    {ESpineAni::Roll, "W1_roll"},
    {ESpineAni::AirRoll, "W1_rollAir"},
    {ESpineAni::Defence, "W1_block_1"},
    {ESpineAni::HurtUp, "W1_hurt_1"},
    {ESpineAni::HurtDown, "W1_hurt_2"},
    {ESpineAni::Die, "W1_dead_1"},
    {ESpineAni::Stun, "W1_stun"},
    {ESpineAni::Stuned, "W1_stuned"},
    {ESpineAni::BeBlock, "W1_beBlock_1"},
    {ESpineAni::ChangeWeapon, "W1_changeWeapon_1"},
    {ESpineAni::FlyFall, "W1_flyFall_1"},
    {ESpineAni::FluFalling, "W1_fluFalling_1"},
    {ESpineAni::HitGroundF, "W1_hitGroundF"},
    {ESpineAni::HitGroundH, "W1_hitGroundH_1"},
    {ESpineAni::HitGroundHurt, "W1_hitGroundHurt_1"},
    {ESpineAni::StandUp, "W1_standUp"},
    {ESpineAni::StandUp_Weak, "W1_standUp_Weak"},
    {ESpineAni::Retreat, "W1_retreat_1"},
    {ESpineAni::InBattle, "W1_inBattle_1"},
    {ESpineAni::Sneer, "W1_sneer_1"},
    {ESpineAni::Turn, "W1_turn"},
    {ESpineAni::Roar, "W1_roar_1"},
};

MainPage* Hud() { return UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage); }

}

// --- creation

Monster* Monster::Find(int64_t id) {
  const auto* actor = ActorObjectMgr::Instance().ObjDic().Find(id);
  auto* monster = actor ? dynamic_cast<Monster*>(actor->Get()) : nullptr;
  // One that isn't ready yet is returned even without a tree, so a caller who may come that early
  // has to check AI() himself.
  const bool broken = monster && monster->IsReady() && !monster->AI();  // its set-up has failed
  return broken ? nullptr : monster;
}

Monster* Monster::CreateMonsterTemp(int id, const CharacterBaseData* data, Vector3 position, bool isFaceRight,
                                    const std::string& intoFightName, const std::string& idleName, float skillCD) {
  if (!data) {
    Log::Error("monster {} has no character record", id);
    return nullptr;
  }
  auto param = std::make_shared<MonsterParam>();
  data->Fill(*param);
  param->AssetID = data->AssetID();
  param->_postion = position;
  // The sign of x carries the facing; Arrive reads it from here.
  param->_localScale = {isFaceRight ? 1 : -1, 1, 1};
  param->_baseGravity = data->GravityRatio();
  param->_canPushOther = data->CanPushOther();
  param->_aiAssetName = data->AIFile();
  param->_aiAssetName_Hard = data->AIFile_Hard();
  param->_intoFightName = intoFightName;
  param->_idleName = idleName;
  param->_skillCD = skillCD;
  param->_joinsFight = EnemyMgr::Instance().isInFight();

  auto* monster = ActorObjectMgr::Instance().Create<Monster>(id, param);
  if (!monster) Log::Error("monster {} can't be made of {}", id, data->Name());
  // Only a monster that bears this very param and isn't ready is placed here. Arrive comes once
  // more at the end of Init.
  if (monster && &monster->Param() == param.get() && !monster->IsReady()) {
    monster->SetTransform();
    monster->Arrive();
  }
  return monster;
}

void Monster::Arrive() {
  // Who joins a running fight starts with figure and bar hidden and with the touch type Attack. An
  // object with "NPC" in its name keeps its figure visible.
  const bool unseen = Param()._joinsFight;
  if (auto* figure = Self().TryGetBelow<Skeleton>(Object::Inactive::Included))
    figure->SetEnabled(!unseen || Self().Name().find("NPC") != std::string::npos);
  ToolBox::SetActiveSafe(Self().TryChild("HPBar"), !unseen);
  if (unseen) ChangeTouchType(TouchType::Attack);
  if (auto* tags = Self().TryGet<ObjStateTags>()) {
    tags->AddTag(EObjStateTag::Alive);
    tags->RemoveTag(EObjStateTag::Dead);
  }
  EnterInvincible();
  SetActorFace(Param()._localScale.x > 0);
}

// --- a life begins

int Monster::GetLayer() const { return Layers::Number("Monster"); }

void Monster::Init() {
  auto& enemies = EnemyMgr::Instance();
  // one that a script has switched off in the middle of a fight has to enter anew
  enemies.removeId(Param().ID);
  // removeId has emptied the token without unhooking anything, so the hook from a former turn as
  // holder is dropped here.
  SetTokenStuck.Clear();
  // The first time, the value from CreateMonsterTemp stands. At each later Init the fight may have
  // begun or ended since, so it is asked again.
  if (std::exchange(m_HasBegun, true)) Param()._joinsFight = enemies.isInFight();

  InitAniNames();
  TakeRow();
  Character::Init();
  InitPhysics();
  Shadow::Create(Self());
  ShowStar();
  InitAI();

  // A hurt monster gives the token of its kind to another and is out of the round until HurtFinish
  // lets it back in.
  HurtEnter.Add(&enemies, &EnemyMgr::DelegateSetToken);
  HurtEnter.Add(&enemies, &EnemyMgr::DelegateKickOut);
  HurtFinish.Add(&enemies, &EnemyMgr::DelegatePullin);
  DeadEnter.Add(&enemies, &EnemyMgr::DelegateRemove);
  DeadEnter.Add(this, &Monster::DelegateStopAI);
  DeadEnter.Add(&enemies, &EnemyMgr::DelegateAddMonsterRead);
  HitGroundFinishEvent.Set(this, &Character::HitGroundFinish);
  m_ActionPhysicsEx->TouchGroundEvent.Set(this, &Character::TouchGround);

  TheCamp = Camp::Horde;
  PushByCollider(Param()._canPushOther);
  InitHPSlider();
  Arrive();
}

/// It announces a blow, so nothing covers it, and it keeps its colour while he flashes.
void Monster::ShowStar() {
  auto* figure = Animation()->Skeleton();
  if (!figure) return;
  m_Star = figure->Self().GetOrAdd<SkeletonSlot>();
  m_Star->Show(*figure, "glint");
  m_Star->m_Order = OverAll;
}

Bounds Monster::Star() const { return m_Star ? m_Star->WorldBounds() : Bounds{}; }

/// In a close fight it would hide her just when she has to get away. There it comes over her head, and makes way when
/// she steps beneath it later.
void Monster::DoLateUpdate() {
  const MyPlayer* she = MyPlayer::Instance();
  if (!m_Star || !she) return;
  // Nothing to see means a width of 0. showed is the answer of the frame before, and tells a star
  // that has just appeared from one already there.
  const Bounds star = m_Star->WorldBounds();
  const bool shows = star.Size().x > 0, showed = std::exchange(m_StarShows, shows);
  float& lift = m_Star->m_Lift;
  if (!shows) lift = 0;
  // While she is in the air the star keeps its height, or it would follow each of her jumps.
  if (!shows || !she->ActionPhysicsEx()->_IsGrounded) return;
  const Vector2 feet(she->Postion());
  const Bounds her{feet + HerFigure.min, feet + HerFigure.max};
  // Only a star that hasn't been lifted needs to touch her. One that has goes on adjusting, which
  // also lets it sink again.
  if (lift == 0 && !Overlap(star, her)) return;
  // A new star takes the whole way at once: with her top at 1.8 and its lower edge at 1.2 it is
  // lifted by 0.6 in that frame. Later it moves at most 20 units a second, so the same way takes
  // 0.03 seconds. A negative way lowers it, but never below its own place.
  const float way = her.max.y - star.min.y, step = showed ? StarSpeed * Time::Delta() : std::abs(way);
  lift = std::max(lift + std::clamp(way, -step, step), 0.0f);
}

void Monster::InitAniNames() {
  auto& names = Param()._spineName;
  // Sized for all kinds of clips, so each can be used as an index; those that Clips doesn't list
  // keep an empty name.
  names.assign(size_t(ESpineAni::Max), {});
  for (const auto& [kind, clip] : Clips) names[size_t(kind)] = clip;
  _atkSpineName.clear();
  for (int n = 1; n <= GroundAttacks; ++n)
    _atkSpineName.push_back(fmt::format("{}_{}", AnimationName(ESpineAni::Attack), n));
  // The blows in the air are the first of those on the ground. SkyAttacks mustn't be greater than
  // GroundAttacks, or the range would run past the end.
  _atkInSkySpineName.assign(_atkSpineName.begin(), _atkSpineName.begin() + SkyAttacks);
}

void Monster::TakeRow() {
  MonsterParam& param = Param();
  const MonsterInfo& row = BaseDataMananger::Instance().GetMonsterInfo(param.AssetID);
  // Only reported: the monster goes on with whatever row it was given.
  if (row.id != param.AssetID) Log::Error("the monster table has no row {} for {}", param.AssetID, Self().Name());
  param._monsterType = row.Type;
  // Kept twice: the member changes in the course of a fight, and RecoverSuppressType takes it back
  // to the value in the param.
  param._suppressMonsterType = _suppressMonsterType = row.suppressType;
  param._breakType = row.breakType;
  param._stunType = row.stunType;
  param._world = row.worldType;
  param._grade = row.grade;
  param.isOfficial = row.isOfficial;
  param.tokenRange = row.tokenRange;
  param.attackRangeY = row.attackRangeY;
  param.defBuffTime = row.defBuffTime;
  param.defBuffTimes = row.defBuffTimes;
  param.defTime = row.defTime;
}

void Monster::InitActionStateSystem() {
  _actionStateSystem = std::make_unique<MonsterActionStateSystem>();
  _actionStateSystem->Init(this, EActionState::stand, false);
}

void Monster::InitProperty() { _characterProperty = std::make_unique<CharacterProperty>(this, Param().AssetID); }

void Monster::InitPhysics() {
  auto* motion = Self().GetOrAdd<ActionPhysics2DEX>();
  m_ActionPhysicsEx = motion;
  motion->SetOrgGravityScale(Param()._baseGravity);
  motion->MoveCurves = CurvesControl::Load("Curves/SpeacilMoveCurves");
  motion->PickOnCurves = CurvesControl::Load("Curves/PickOnCurves");
  motion->SetEnabled(true);
  Character::InitPhysics();
}

void Monster::InitAI() {
  MyPlayer* heroine = MyPlayer::Instance();
  // Without a heroine there is no level to ask, and the normal tree is taken.
  const bool hard = heroine && heroine->getGameLevel() > GameLevel::Normal;
  _AIController = std::make_shared<AIController>(hard ? Param()._aiAssetName_Hard : Param()._aiAssetName);
  // Target and _monsterID have to be set before Init, which already fills the tree's variables
  // from them.
  _AIController->Target = heroine;
  _AIController->_monsterID = Param().AssetID;
  _AIController->Init(*this);
}

void Monster::InitHPSlider() {
  // A BigBOSS has his bar on the main page, so no bar over his head is looked for, and his death
  // has to close the one on the page.
  if (Param()._grade == EMonsterGrade::BigBOSS) {
    if (MainPage* hud = Hud()) hud->InitBossHP(Property()->getMaxHPNumber() + 1);
    DeadEnter.Add(this, &Monster::DelegateCloseBossHP);
    return;
  }
  const Object* bar = Self().TryChild("HPBar");
  m_HPSilder = bar ? bar->TryGet<SceneHpSilder>() : nullptr;
  if (!m_HPSilder) return;
  m_HPSilder->SetPercent(Property()->getCurHP(), Property()->getMaxHP());
  m_HPSilder->DisHpImmediate();
}

void Monster::ReadyHPBar() {
  ToolBox::SetActiveSafe(Self().TryChild("HPBar"), true);
  if (!m_HPSilder) return;
  // Shown full, whatever health it has at this moment; the next hit puts the real figures in.
  m_HPSilder->SetPercent(1, 1);
  m_HPSilder->DisHpImmediate();
}

void Monster::Hold(bool val, const Owner& who) {
  // The same owner takes all four holds, and has to be the one who gives them back. Another
  // owner's hold on any of them remains.
  val ? m_Held.Take(who) : m_Held.GiveBack(who);
  AI()->Hold(val, who);
  Animation()->Hold(val, who);
  ActionPhysicsEx()->Pause(val, who);
}

/// In a time that stands still no poison works and no stun wears off.
void Monster::DoUpdate() {
  if (IsHeld()) return;
  Character::DoUpdate();
  // The id spreads the looks over the frames, so that not all monsters search the list in the same
  // one: id 5 looks in frames 7, 19 and 31, id 6 in 6, 18 and 30.
  if ((Time::Frame() + Param().ID) % FramesBetweenLooksAround == 0) MakeRoom(*this);
}

// --- hits and falls

void Monster::BeHit(float damage, bool isCrit) {
  // With a shield up the base class is called directly and with 0, past Monster's own Suffer, so
  // neither health nor bar changes.
  if (Property()->hasShield())
    Character::Suffer(0, isCrit);
  else
    Suffer(damage, isCrit);
}

void Monster::Suffer(float damage, bool isCrit) {
  CharacterProperty& property = *Property();
  // Taken before the loss, so the blow that kills still moves the bar. Only a hit on one already
  // at 0 makes the bar go.
  const bool wasAlive = property.getCurHP() > 0;
  Character::Suffer(damage, isCrit);
  const int preHPNum = property.getCurHPNumber();
  property.reduceCurHP(damage);

  if (Param()._grade == EMonsterGrade::BigBOSS) {
    if (MainPage* hud = Hud()) {
      hud->SetBossHP(property.getCurHPPercent());
      hud->SetBossHPText(property.getCurHP(), property.getMaxHP());
    }
  } else if (m_HPSilder && wasAlive) {
    m_HPSilder->SetPercent(property.getCurHP(), property.getMaxHP());
  } else if (m_HPSilder) {
    m_HPSilder->Disapple();
  }
  const int curHPNum = property.getCurHPNumber();
  // Sent once for a hit, however far the number falls: from 3 to 1 is one event, not two.
  if (curHPNum < preHPNum) AI()->sendEvent("HPNUM");
}

void Monster::TouchGround() {
  auto& hurt = State<ActionStateHurt>(EActionState::hurt);
  if (m_CurTouchType == TouchType::Dead) {
    // Has to be set before the landing, which is then handled as that of a dead one. The touch
    // type goes to Walk afterwards, so this branch isn't taken twice.
    hurt.m_isDead = true;
    hurt.TouchGround();
    m_CurTouchType = TouchType::Walk;
  } else if (m_CurTouchType == TouchType::Hurt) {
    hurt.TouchGround();
  } else if (CurActionState() == EActionState::fall ||
             (!m_Flies && (m_CurTouchType == TouchType::Walk || m_CurTouchType == TouchType::Jump))) {
    // A flier lands like this only out of a fall; for one who walks, the touch types Walk and Jump
    // are enough.
    State<ActionStateFall>(EActionState::fall).TouchGround();
  }
}

void Monster::HitGroundFinish(Character*) {
  auto& hurt = State<ActionStateHurt>(EActionState::hurt);
  // The param decides here and not the member, so what the table says about getting up holds even
  // while the member has another value.
  if (Param()._suppressMonsterType == ESuppressMonsterType::GSFullSupFlu) {
    hurt.Roar();
  } else if (Param()._suppressMonsterType == ESuppressMonsterType::FullSup) {
    const Vector2 here(Postion());
    // Looks only the way it faces: with a wall 2 units ahead it turns and rolls the other way,
    // with one 4 units ahead it rolls on towards it.
    if (Physics::Line(here, here + Vector2(FaceRight() ? EscapeRoom : -EscapeRoom, 0), Layers::Mask({"Default"})))
      SetActorFace(!FaceRight());
    _actionStateSystem->ChangeState(EActionState::roll);
    State<ActionStateRoll>(EActionState::roll).SetTime(ToolMath::ran(ShortestEscape, LongestEscape), true);
    // the end of the roll lets the tree begin afresh
    AI()->restartAI();
    // After the restart, so the tree waits at its beginning during the roll; the other way round,
    // the restart would set it going at once.
    AI()->pauseAI(true);
    State<ActionStateAttack>(EActionState::attack).setAtkSpineName("", false);
  } else {
    hurt.StandUp();
  }
  // During a stun the present type stays, and somebody else has to call RecoverSuppressType when
  // it ends.
  if (!Buff()->findBuffById(BuffID::Stun)) RecoverSuppressType();
}

void Monster::RecoverSuppressType() {
  // A monster whose greatest shield is 0 never counts as broken, though it has no shield either.
  const bool broken = Property()->getMaxShieldValue() > 0 && !Property()->hasShield();
  _suppressMonsterType = broken ? Param()._breakType : Param()._suppressMonsterType;
}

void Monster::DelegateDefMsg(Character*) {
  AI()->sendEvent("Defence");
  // It answers one landing only, and has to be added again for the next.
  HitGroundFinishEvent.Remove(this, &Monster::DelegateDefMsg);
}

// --- its end

/// Its tasks end while all that they work on is still there.
void Monster::DoDisable() {
  // There is no tree yet if it is switched off before InitAI.
  if (AI()) AI()->pauseAI(false);
  // One who is left behind takes his bar along; a corpse has done so, and there may be another boss by now.
  if (Param()._grade == EMonsterGrade::BigBOSS && CurActionState() != EActionState::dead) DelegateCloseBossHP(0);
}

void Monster::DelegateStopAI(int64_t) {
  // Pauses with its state kept; DoDisable gives the state up later.
  AI()->pauseAI(true);
  // Named through Character exactly as in Init, so that it matches the hook set there.
  m_ActionPhysicsEx->TouchGroundEvent.Remove(this, &Character::TouchGround);
}

// The id isn't used. It is there to fit DeadEnter, and DoDisable simply passes 0.
void Monster::DelegateCloseBossHP(int64_t) {
  if (MainPage* hud = Hud()) hud->CloseBossHP();
}
