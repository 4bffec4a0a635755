#include "tests/support/bot/Duel.h"

#include "engine/physics/Body.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/bullets/Bullet.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/PackageMgr.h"

namespace {

constexpr int HoldBack = 34, RollAhead = 11;  // frames before a blow
constexpr float ShotSeen = 4.5f, ShotNear = 2, HerHeight = 2;
constexpr float DrinkBelow = 0.4f;
constexpr float WarningLasts = 60;  // frames
constexpr float NearestVolley = 5, FarthestVolley = 7.5f;

MyPlayer& Heroine() { return *MyPlayer::Instance(); }
Key Toward(float x) { return x > Bot::She().x ? Key::D : Key::A; }
float Gap(float x) { return std::abs(x - Bot::She().x); }
float FrameIn(const Skeleton& figure) { return float(figure.TrackTime()) * SkeletonData::FramesPerSecond; }

}

const std::string& Duel::ClipOf(const Actor& who) { return who.Animation()->CurAniName(); }
float Duel::FrameOf(const Actor& who) { return FrameIn(*who.Animation()->Skeleton()); }

void Duel::Fight(const std::function<void(const Monster&)>& plan) {
  m_Bot.Until("call the boss", 20, [&] {
    m_Bot.Frame({Key::D});
    return Monster::Find(m_Boss);
  });
  m_Bot.Until("beat the boss", 600, [&] {
    const Monster* boss = Monster::Find(m_Boss);
    if (!boss || (boss->IsReady() && boss->CurActionState() == EActionState::dead)) return true;
    m_Pressed = !m_Pressed;
    if (!boss->IsReady() || Heroine().IsLock())
      m_Bot.Frame();
    else if (Evade(*boss))
      return false;
    else if (Heroine().Property()->getCurHPPercent() < DrinkBelow && PackageMgr::Instance().Count(ItemID::Potion) > 0)
      m_Pressed ? m_Bot.Frame({Key::U}) : m_Bot.Frame();
    else
      plan(*boss);
    return false;
  });
}

/// False when nothing threatens her; else it has run a frame.
bool Duel::Evade(const Monster& boss) {
  bool wary = false;
  for (const auto& enemy : EnemyMgr::Instance().Enemies()) {
    if (!enemy.monster) continue;
    const Monster& who = *enemy.monster;
    const float x = who.Postion().x;
    const EMonsterType helper = &who == &boss ? EMonsterType{} : who.Param()._monsterType;
    for (const Tell& tell : m_Tells) {
      if (tell.helper != helper || tell.clip != ClipOf(who) || Gap(x) > tell.reach) continue;
      const float left = float(tell.frame) - FrameOf(who);
      if (left > 0 && left < RollAhead) return Roll(x), true;
      wary |= left > 0 && left < HoldBack;
    }
  }

  for (const Bullet* shot : ActorObjectMgr::Instance().Get<Bullet>()) {
    const auto* body = shot->Self().TryGet<Body>();
    const Vector2 way = Bot::She() - Vector2(shot->Postion());
    if (!body || shot->BtParam()._ownerID != m_Boss || body->Velocity().x * way.x <= 0) continue;
    if (std::abs(way.x) < ShotNear && way.y > -HerHeight - 1) return Roll(shot->Postion().x), true;
    wary |= std::abs(way.x) < ShotSeen;
  }

  for (const Object* mark : Object::Roots()) {
    if (mark->Name() != m_Warning.name || FrameIn(mark->Get<Skeleton>()) > WarningLasts) continue;
    const float gap = Gap(mark->Position().x);
    wary |= gap < m_Warning.reach + 0.6f;
    if (gap >= m_Warning.reach) continue;
    const float away = 2 * Bot::She().x - mark->Position().x;
    Heroine().CurActionState() == EActionState::playerAttack ? Roll(away) : m_Bot.Frame({Toward(away)});
    return true;
  }
  if (wary) m_Bot.Frame();
  return wary;
}

void Duel::Roll(float toward) {
  const bool rolls = Heroine().CurActionState() == EActionState::PlayerRoll;
  m_Pressed && !rolls ? m_Bot.Frame({Toward(toward), Key::I}) : m_Bot.Frame({Toward(toward)});
}

bool Duel::Approach(float x, float near) {
  if (Gap(x) <= near) return true;
  m_Bot.Frame({Toward(x)});
  return false;
}

void Duel::Strike(const Actor& target, float reach) {
  const float x = target.Postion().x;
  if (!Approach(x, reach)) return;
  if (Heroine().FaceRight() != (x > Bot::She().x) && Gap(x) > 0.3f) return m_Bot.Frame({Toward(x)});
  m_Pressed ? m_Bot.Frame({Key::J}) : m_Bot.Frame();
}

void Duel::Volley(const Actor& target) {
  const float x = target.Postion().x;
  if (!Approach(x, FarthestVolley)) return;
  if (Gap(x) < NearestVolley) return m_Bot.Frame();
  if (Heroine().FaceRight() != (x > Bot::She().x)) return m_Bot.Frame({Toward(x)});
  m_Pressed ? m_Bot.Frame({Key::S, Key::L}) : m_Bot.Frame({Key::S});
}
