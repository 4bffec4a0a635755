/*
 * Keeps the list of monsters in the fight and decides, about ten times a second, which of them
 * holds the attack token of each kind. Update first drops entries whose monster is gone, so
 * CheckTokens, UpdateInnerGroup and BringAfterHer can use enemy.monster without asking. Between
 * these looks the events of the monsters take a hurt one out, let it back in, pass a token on or
 * mark it stuck. Volleys run on a timer of their own, and a pause stops both timers and holds the
 * monsters until its last holder gives back.
 */
#include "game/monsters/EnemyMgr.h"

#include <glm/geometric.hpp>

#include "engine/render/Camera.h"
#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/monsters/MonsterCreateMgr.h"
#include "game/monsters/Ways.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/script/InScene.h"
#include "game/tables/BaseDataMananger.h"

SINGLETON(EnemyMgr);

namespace {

constexpr float CheckTime = 0.1f;           // between two looks at who stands where
constexpr float VolleyTime = 3.5f;          // between two volleys
constexpr float Patience = 4;               // a crowd waits so long for a holder who doesn't attack
constexpr float LeftBehind = 16;            // from her; who is seen there isn't lost
constexpr float SearchTime = 8;             // who has a way to her is nearer by then
constexpr int ToldOf[] = {100101, 100501};  // the Watchman and the Heron

// QJCrossbowManWuZ and the _NPC kinds aren't among them, and get no order to shoot.
bool IsArcher(EMonsterType type) {
  using enum EMonsterType;
  return type == QJCrossbowMan || type == QJCrossbowManOne || type == SZCrossbowMan;
}

}

bool EnemyMgr::Init() {
  ForgetMonsters();
  return true;
}

void EnemyMgr::Update() {
  if (IsPause()) return;
  if (!_frozen.empty()) Thaw();  // whoever held them may have ended without a word
  _timer += Time::Delta();
  _atkTimer += Time::Delta();
  if (_timer >= CheckTime) {
    std::erase_if(_enemies, [](const Enemy& enemy) { return !enemy.monster; });
    // The time that has really passed, which may be more than CheckTime after a long frame; the
    // waiting times below are summed from it.
    const float seconds = std::exchange(_timer, 0.0f);
    CheckTokens(seconds);
    UpdateInnerGroup();
    BringAfterHer(seconds);
  }
  if (_atkTimer >= VolleyTime) RestartBowAtk();
}

// --- the fight

void EnemyMgr::SetInFight(bool value) {
  if (std::exchange(m_bisInFight, value) != value) ChangeInFight(value);
}

auto EnemyMgr::Find(int64_t id) -> Enemy* {
  const auto found = std::ranges::find(_enemies, id, &Enemy::id);
  return found == _enemies.end() ? nullptr : &*found;
}

bool EnemyMgr::appendObj(Actor& obj) {
  auto* monster = dynamic_cast<Monster*>(&obj);
  if (!monster || Find(monster->Param().ID)) return false;
  _enemies.push_back({monster->Param().ID, monster, monster->Param()._monsterType});
  return true;
}

// The token is emptied directly, because setTokenOwner would refuse one that is stuck.
void EnemyMgr::removeId(int64_t id) {
  std::erase_if(_enemies, [id](const Enemy& enemy) { return enemy.id == id; });
  // the next one to bear this id mustn't find a token waiting
  for (Token& token : _tokens)
    if (token.owner == id) token = {};
}

void EnemyMgr::clear() {
  _enemies.clear();
  _tokens = {};
  m_Held.Clear();
  Thaw();
  // Comes last, so whoever listens to ChangeInFight finds the list and the tokens already empty.
  SetInFight(false);
}

const std::vector<int64_t>& EnemyMgr::Ids(auto fits) {
  _enemiesBuffer.clear();
  for (const Enemy& enemy : _enemies)
    if (enemy.monster && fits(enemy)) _enemiesBuffer.push_back(enemy.id);
  return _enemiesBuffer;
}

const std::vector<int64_t>& EnemyMgr::getEnemyInGroup(EMonsterType group) {
  return Ids([group](const Enemy& enemy) { return enemy.type == group; });
}

const std::vector<int64_t>& EnemyMgr::getInnerGroup(EMonsterType group) {
  return Ids([group](const Enemy& enemy) { return enemy.isInner && enemy.type == group; });
}

const std::vector<int64_t>& EnemyMgr::getTokenEnemy() {
  return Ids([](const Enemy& enemy) { return !enemy.isOut; });
}

// Only the distance along x counts, so a monster on a ledge right above her is inner too. Without
// a heroine the flags stay as they were.
void EnemyMgr::UpdateInnerGroup() {
  if (const MyPlayer* heroine = MyPlayer::Instance())
    for (Enemy& enemy : _enemies)
      enemy.isInner = std::abs(enemy.monster->Postion().x - heroine->Postion().x) < enemy.monster->Param().tokenRange;
}

bool EnemyMgr::IsInPicture(const Monster& enemy) {
  const Camera* camera = Camera::Main();
  return camera && camera->WorldBounds(0).Contains(Vector2(enemy.Postion()));
}

/// He may have fallen into a pit, or a gate has shut between them. A master keeps to his arena.
void EnemyMgr::BringAfterHer(float seconds) {
  const MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine || heroine->CurActionState() == EActionState::dead) return;
  for (Enemy& enemy : _enemies) {
    Monster& monster = *enemy.monster;
    const Vector3 there = monster.Postion(), here = heroine->Postion();
    const bool stays = IsInPicture(monster) || monster.Param()._grade == EMonsterGrade::BigBOSS || monster.IsHeld();
    // One look near her, in the picture or under a hold sets the count back to 0, so only an
    // unbroken absence adds up to SearchTime.
    enemy.lost = stays || glm::distance(there, here) < LeftBehind ? 0 : enemy.lost + seconds;
    // The count runs on during a scene, so he comes at the first look after it.
    if (enemy.lost < SearchTime || InScene()) continue;
    const auto place = Ways::Entrance(*heroine, there.x > here.x);
    // The count stays above SearchTime, so the next look tries again.
    if (!place) continue;
    enemy.lost = 0;  // it may be far off
    monster.SetPostion({*place, 0});
    monster.ActionPhysicsEx()->StopMove();
    monster.ActionPhysicsEx()->LetFall();
  }
}

// --- tokens

bool EnemyMgr::hasToken(int64_t id) const {
  const Monster* monster = Monster::Find(id);
  return monster && hasToken(*monster);
}

bool EnemyMgr::hasToken(const Monster& monster) const {
  return getTokenOwner(monster.Param()._monsterType) == monster.Param().ID;
}

/// Only the holder's attacks and wounds reach the token.
void EnemyMgr::setTokenOwner(EMonsterType group, int64_t id) {
  Token& token = _tokens[size_t(group)];
  if (token.stuck || token.owner == id) return;
  // The whole token is replaced, which also sets unused back to 0. It has to happen before
  // hasToken is asked: a monster that held the tokens of two kinds and loses one still has that of
  // its own kind, and must stay hooked up for it.
  Monster* before = Monster::Find(std::exchange(token, {id}).owner);
  if (before && !hasToken(before->Param().ID)) before->SetTokenStuck.Remove(this, &EnemyMgr::DelegateSetTokenStuck);
  if (Monster* next = Monster::Find(id)) next->SetTokenStuck.Add(this, &EnemyMgr::DelegateSetTokenStuck);
}

void EnemyMgr::setStuckToken(EMonsterType group, bool stuck) {
  _tokens[size_t(group)].stuck = stuck;
  // Reset at both ends of an attack, so Patience counts from the end of the last one and not from
  // its beginning.
  _tokens[size_t(group)].unused = 0;
}

void EnemyMgr::kickOut(int64_t id) {
  if (Enemy* enemy = Find(id)) enemy->isOut = true;
}

void EnemyMgr::pullIn(int64_t id) {
  if (Enemy* enemy = Find(id)) enemy->isOut = false;
}

void EnemyMgr::CheckTokens(float seconds) {
  // With everybody hurt, or nobody there, the tokens and their clocks stay as they are.
  if (getTokenEnemy().empty()) return;
  const MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine || heroine->CurActionState() == EActionState::dead) {
    for (size_t kind = 0; kind < Kinds; ++kind) {
      // Has to be lifted first, or setTokenOwner would leave the token where it is.
      _tokens[kind].stuck = false;
      setTokenOwner(EMonsterType(kind), 0);
    }
    return;
  }

  struct Group {
    int crowd = 0;
    int64_t nearest = 0, next = 0;  // next: who in the crowd has waited longest
    float distance = INFINITY, waited = 0;
  };
  std::array<Group, Kinds> groups;
  for (Enemy& enemy : _enemies) {
    Group& group = groups[size_t(enemy.type)];
    group.crowd += enemy.isInner;
    // The holder's count stays at 0, and group.next needs more than 0, so a holder is never chosen
    // to follow himself.
    enemy.waited = enemy.id == getTokenOwner(enemy.type) ? 0 : enemy.waited + seconds;
    // Somebody hurt still counts for the crowd and goes on waiting, but can be neither nearest nor
    // next.
    if (enemy.isOut) continue;
    if (const float distance = glm::distance(enemy.monster->Postion(), heroine->Postion()); distance < group.distance) {
      group.nearest = enemy.id;
      group.distance = distance;
    }
    if (enemy.isInner && enemy.waited > group.waited) {
      group.next = enemy.id;
      group.waited = enemy.waited;
    }
  }

  for (size_t kind = 0; kind < Kinds; ++kind) {
    const Group& group = groups[kind];
    Token& token = _tokens[kind];
    token.unused += seconds;
    // A kind with nobody fit has nearest at 0, which gives its token back to nobody. In a crowd
    // the holder keeps it until it has been unused for 4 seconds; of two others who have waited 6
    // and 2 seconds, the first then gets it.
    if (group.crowd <= 1 || token.owner == 0)
      setTokenOwner(EMonsterType(kind), group.nearest);
    else if (token.unused >= Patience && group.next != 0)  // it can't get at her, or is of another kind
      setTokenOwner(EMonsterType(kind), group.next);
  }
}

void EnemyMgr::DelegateSetToken(int64_t id) {
  const Monster* monster = Monster::Find(id);
  if (!monster || std::ranges::count_if(_enemies, &Enemy::isInner) < 2) return;
  // The choice goes over all kinds, so a swordsman's token may land with a halberdier. hasToken
  // looks up a monster's own kind and stays false for him; CheckTokens passes the token on later.
  const auto& others = Ids([id](const Enemy& enemy) { return enemy.isInner && !enemy.isOut && enemy.id != id; });
  if (!others.empty()) setTokenOwner(monster->Param()._monsterType, ToolMath::ranSet(others));
}

// --- deaths

void EnemyMgr::DelegateRemove(int64_t id) {
  removeId(id);
  MonsterCreateMgr::Instance().CheckMonsterID(id);
}

void EnemyMgr::DelegateAddMonsterRead(int64_t id) {
  // removeId only touches the fight, so a monster that has just left it can still be found here.
  if (const Monster* monster = Monster::Find(id)) Learn(monster->Param().AssetID);
}

// --- the bestiary

void EnemyMgr::ForgetMonsters() { m_Known.assign(std::begin(ToldOf), std::end(ToldOf)); }

void EnemyMgr::Learn(int asset) {
  if (std::ranges::find(m_Known, asset) == m_Known.end()) m_Known.push_back(asset);
}

std::vector<MonsterReadInfo> EnemyMgr::getEnemyUIData(bool isBoss) const {
  std::vector<MonsterReadInfo> rows;
  for (const int asset : m_Known) {
    const MonsterReadInfo& row = BaseDataMananger::Instance().GetMonsterReadInfo(asset);
    // With isBoss false this takes every row that isn't a Boss, whatever its type.
    if ((row.type == MonsterReadType::Boss) == isBoss) rows.push_back(row);
  }
  return rows;
}

void EnemyMgr::Save() { GameSaveMgr::Instance().SaveModule(BestiarySaveStr{m_Known}, GameSaveMgr::EModule::Bestiary); }

void EnemyMgr::Load() {
  // The ids in ToldOf are there even without a save, and Learn skips those that the save repeats.
  ForgetMonsters();
  const auto save = GameSaveMgr::Instance().LoadModule<BestiarySaveStr>(GameSaveMgr::EModule::Bestiary);
  if (save)
    for (const int asset : save->known) Learn(asset);
}

// --- volleys

void EnemyMgr::BowAttackOrder() {
  // Update can come here between two looks, before the dead entries are dropped, so the monster is
  // checked. Tokens don't matter for a volley.
  for (const Enemy& enemy : _enemies)
    if (enemy.monster && IsArcher(enemy.type)) enemy.monster->AI()->sendEvent("Attack");
}

void EnemyMgr::RestartBowAtk() {
  // An order from elsewhere also starts the count anew, so the next volley is a full VolleyTime
  // away.
  _atkTimer = 0;
  BowAttackOrder();
}

// --- standing still

void EnemyMgr::PauseAI(const Owner& who) {
  const bool stood = IsPause();
  // Taken before the return, so a second holder is counted although the monsters already stand
  // still.
  m_Held.Take(who);
  if (stood) return;
  for (const Enemy& enemy : _enemies) {
    if (!enemy.monster) continue;
    // Held in the manager's own name, whoever asked for the pause. Thaw gives back just this hold,
    // and a monster that somebody else holds too goes on standing still.
    enemy.monster->Hold(true, Owner(this));
    _frozen.push_back(enemy.monster);
  }
}

void EnemyMgr::ResumeAI(const Owner& who) {
  m_Held.GiveBack(who);
  if (!IsPause()) Thaw();
}

void EnemyMgr::Thaw() {
  // The list is emptied before the first monster is let go, so another Thaw finds nothing to give
  // back twice.
  for (const auto& monster : std::exchange(_frozen, {}))
    if (monster) monster->Hold(false, Owner(this));
}
