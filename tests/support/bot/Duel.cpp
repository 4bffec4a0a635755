/*
 * Plays a boss fight one frame at a time. Once the boss is there and both can act, each pass of
 * Fight lets Evade look first; a potion or the plan gets its turn only when nothing threatens.
 * Evade fills one Danger from floor warnings, shots and blows, each of them passed through Reads,
 * and then gives a single answer. Plans are built from Approach, Strike, Volley and Roll, and must
 * run a frame themselves, since the loop adds none after them.
 */
#include "tests/support/bot/Duel.h"

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/bullets/Bullet.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/PackageMgr.h"
#include "tests/support/bot/Newcomer.h"

namespace {

constexpr int HoldBack = 34, RollAhead = 11;  // frames before a blow
constexpr float ShotSeen = 4.5f, Touch = 0.6f, HerHeight = 2;
constexpr float StrikeLasts = 12;  // frames, out of a warning
constexpr float Margin = 0.6f;     // she doesn't walk into what is about to strike
constexpr float NearestVolley = 5, FarthestVolley = 7.5f;

bool EveryOtherFrame() { return Time::Frame() % 2 == 0; }
float Gap(float x) { return std::abs(x - Bot::She().x); }
// Velocity is per second, of 60 frames, so a speed of 12 over 11 frames makes 2.2.
float WayIn(float frames, const Actor& who) { return std::abs(who.Self().Get<Body>().Velocity().x) * frames / 60; }
float FrameIn(const Skeleton& figure) { return float(figure.TrackTime()) * SkeletonData::FramesPerSecond; }

/// Beyond the reach of what is at x: on her side of it, unless a wall is there.
float WayOut(float x, float reach) {
  // With x at 10, her at 8 and a reach of 3 the goal is 4; a wall within 3.5 on that side makes it
  // 16, past the danger.
  const float side = x > Bot::She().x ? -1 : 1;
  const bool cornered = bool(Physics::Ray({x, Bot::She().y + 1}, {side, 0}, reach + 0.5f, Layers::Mask({"Default"})));
  return x + (cornered ? -side : side) * 2 * reach;
}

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
    // A boss that can no longer be found counts as beaten too; his state is read only once he is
    // ready.
    if (!boss || (boss->IsReady() && boss->CurActionState() == EActionState::dead)) return true;
    if (!boss->IsReady() || Bot::Heroine().IsLock())
      m_Bot.Frame();
    else if (Evade(*boss))
      return false;
    else if (Bot::Heroine().Property()->getCurHPPercent() < Bot::DrinkBelow &&
             PackageMgr::Instance().Count(ItemID::Potion) > 0)
      EveryOtherFrame() ? m_Bot.Frame({Key::U}) : m_Bot.Frame();
    else
      plan(*boss);
    return false;
  });
}

/// False when nothing threatens her; else it has run a frame.
bool Duel::Evade(const Monster& boss) {
  Danger danger;
  SeeWarnings(danger);
  SeeShots(danger);
  for (const auto& enemy : EnemyMgr::Instance().Enemies())
    if (const Monster* who = enemy.monster.Get())
      SeeBlows(*who, who == &boss ? EMonsterType{} : who->Param()._monsterType, danger);

  // A roll outranks a run, and a run outranks waiting; near alone makes her stand for a frame with
  // no key down.
  if (danger.rollTo)
    Roll(*danger.rollTo);
  else if (danger.runTo)
    m_Bot.Frame({Bot::Toward(*danger.runTo)});
  else if (danger.near)
    m_Bot.Frame();
  return danger.rollTo || danger.runTo || danger.near;
}

void Duel::SeeBlows(const Monster& who, EMonsterType helper, Danger& danger) {
  const float x = who.Postion().x;
  for (const Tell& tell : m_Tells) {
    // The boss comes in with the default type, which matches the tells that name no helper, so a
    // clip name he shares with a helper is kept apart.
    if (tell.helper != helper || tell.clip != ClipOf(who)) continue;
    const bool rushes = tell.answer == Answer::MeetTheRush;
    const float left = float(tell.frame) - FrameOf(who);
    // A rusher with his back to her is no threat; any other blow is over once its frame has come.
    if (rushes ? who.FaceRight() != (x < Bot::She().x) : left <= 0) continue;
    // The frame is part of the kind, so two blows within one clip are learned separately.
    const auto error = Reads(fmt::format("{} {} {}", int(helper), tell.clip, tell.frame), who.ActorParm().ID);
    if (!error) continue;
    if (rushes) {
      danger.near = true;
      if (Gap(x) < tell.reach + WayIn(*error, who)) danger.rollTo = x;
    } else if (Gap(x) < tell.reach + Margin) {
      danger.near |= left < HoldBack;
      if (Gap(x) >= tell.reach) continue;
      const bool flees = tell.answer == Answer::GetAway;
      if (flees && left < HoldBack) danger.runTo = WayOut(x, tell.reach);
      // From a GetAway blow she runs with under 34 frames left, and with no error rolls with under
      // 11; an error of 4 makes that under 15, which is early.
      if (left < RollAhead + *error) danger.rollTo = flees ? WayOut(x, tell.reach) : x;
    }
  }
}

void Duel::SeeShots(Danger& danger) {
  for (const Bullet* shot : ActorObjectMgr::Instance().Get<Bullet>()) {
    const auto* body = shot->Self().TryGet<Body>();
    const Vector2 way = Bot::She() - Vector2(shot->Postion());
    // A shot that flies away from her, or has no sideways speed, gives a product of zero or less
    // and is left out.
    if (!body || MyPlayer::IsMySelf(shot->BtParam()._ownerID) || body->Velocity().x * way.x <= 0) continue;
    const auto error = Reads(std::to_string(shot->BtParam().AssetID), shot->BtParam().ID, true);
    const bool passesOverHer = body->Velocity().y == 0 && way.y < -HerHeight - 0.3f;
    if (!error || passesOverHer) continue;
    danger.near |= std::abs(way.x) < ShotSeen;
    // At a speed of 12 and with no error she rolls once the shot is nearer than 0.6 + 2.2 = 2.8.
    if (std::abs(way.x) < Touch + WayIn(RollAhead + *error, *shot) && way.y > -HerHeight - 1)
      danger.rollTo = shot->Postion().x;
  }
}

/// She runs out of them, and rolls out of one that she is still in when it strikes.
void Duel::SeeWarnings(Danger& danger) {
  for (const Object* mark : Object::Roots()) {
    if (mark->Name() != m_Warning.name) continue;
    const float x = mark->Position().x, left = float(m_Warning.frame) - FrameIn(mark->Get<Skeleton>());
    // The place in hundredths tells one mark from another; from 12 frames after its strike a mark
    // is ignored.
    const auto error = left > -StrikeLasts ? Reads(m_Warning.name, std::lround(x * 100)) : std::nullopt;
    if (!error) continue;
    danger.near |= Gap(x) < m_Warning.reach + Margin;
    if (Gap(x) >= m_Warning.reach) continue;
    (left > 0 && left < RollAhead + *error ? danger.rollTo : danger.runTo) = WayOut(x, m_Warning.reach);
  }
}

std::optional<float> Duel::Reads(const std::string& kind, int64_t whose, bool announced) {
  return m_Bot.m_Newcomer ? m_Bot.m_Newcomer->Reads(kind, whose, announced) : 0.0f;
}

bool Duel::Taps() const { return m_Bot.m_Newcomer ? Newcomer::Taps() : EveryOtherFrame(); }

void Duel::Roll(float toward) {
  const Key way = Bot::Toward(toward);
  m_Bot.Frame({way});  // the direction must be down first
  if (Bot::Heroine().CurActionState() != EActionState::PlayerRoll) m_Bot.Frame({way, Key::I});
}

bool Duel::Approach(float x, float near) {
  // True costs no frame, so the caller still has to run one.
  if (Gap(x) <= near) return true;
  m_Bot.Frame({Bot::Toward(x)});
  return false;
}

void Duel::Strike(const Actor& target, float reach) {
  const float x = target.Postion().x;
  if (!Approach(x, reach)) return;
  if (Bot::Heroine().FaceRight() != (x > Bot::She().x) && Gap(x) > 0.3f) return m_Bot.Frame({Bot::Toward(x)});
  Taps() ? m_Bot.Frame({Key::J}) : m_Bot.Frame();
}

void Duel::Volley(const Actor& target) {
  const float x = target.Postion().x;
  if (!Approach(x, FarthestVolley)) return;
  if (Gap(x) < NearestVolley) return m_Bot.Frame();
  if (Bot::Heroine().FaceRight() != (x > Bot::She().x)) return m_Bot.Frame({Bot::Toward(x)});
  // S stays down in both halves of the tapping; only L is let go.
  Taps() ? m_Bot.Frame({Key::S, Key::L}) : m_Bot.Frame({Key::S});
}
