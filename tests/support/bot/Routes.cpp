/*
 * Plays a place from start to end by a fixed script of bot calls. PlayPlace looks up the function
 * for the place she is in, runs it, and then leaves, or arrives if the route has already carried
 * her elsewhere; TryPlace wraps it and turns a death into false. For a boss the route builds a
 * Duel from tells and hands it a plan, which is called anew whenever nothing threatens. Plans keep
 * no state between calls: they decide from the clips, frames and positions of the moment.
 */
#include <map>

#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/Monster.h"
#include "tests/support/bot/Bot.h"
#include "tests/support/bot/Duel.h"

// The way through each place, from its first lantern to within sight of its exit. Steps and gaps need no word.

namespace {

using enum Duel::Answer;

constexpr float Everywhere = 30;  // the reach of a blow that comes to her

/// When the boss has fallen, she goes to this x, where the next lantern stands if there is one.
void Rest(Bot& bot, float lantern) {
  bot.FightItOut();
  bot.GoTo(lantern);
}

void Ford(Bot& bot) {
  bot.GoTo(58);
  bot.ClimbLadder(63.65f, 11);
  bot.FightItOut();
  bot.ClimbLadder(63.65f, 11);
  bot.Break(201);
}

void Reeds(Bot& bot) {
  bot.GoTo(34);
  bot.HangOnRope({40, 6.4f});
  bot.GoTo(55);
  bot.FightItOut();
}

void WaterWheel(Bot& bot) {
  bot.Take(200);
  bot.GoTo(24);
  bot.Push(201, 29.4f);
  bot.GoTo(67);
  bot.FightItOut();
}

/// She leaves his veil alone.
void LongBridge(Bot& bot) {
  // Two tells share a clip when it holds two blows: once frame 40 has passed, the first drops out
  // and the one at 80 still counts.
  Duel duel(bot, 71,
            {{"W1_attack_1_1", 41, 5},
             {"W1_attack_1_2", 40, 5.6f},
             {"W1_attack_1_2", 80, 6.2f},
             {"W1_stoop", 49, Everywhere},
             {"W1_stoopAgain", 37, Everywhere},
             {"W1_gust", 46, 3.5f},
             {"W1_riposte", 27, 4}});
  duel.Fight([&](const Monster& heron) {
    // A newcomer strikes on through the fold or the veil until he grasps it; after that she only
    // lets frames pass.
    const std::string& clip = Duel::ClipOf(heron);
    (clip == "W1_fold" || clip == "W1_veil") && duel.Grasps("the veil") ? bot.Frame() : duel.Strike(heron);
  });
  Rest(bot, 24.3f);
}

void MountainGate(Bot& bot) {
  bot.Take(200);
  bot.GoTo(23);
  bot.Shoot(201);
  bot.Shoot(202);
  bot.GoTo({34, 6});
  bot.Shoot(203);
  bot.Wait(1.5f);
  bot.GoTo({41.8f, 5.6f});
  bot.GoTo({44, 9.2f});
  bot.GoTo(58);
  bot.FightItOut();
}

void QuarryRoad(Bot& bot) {
  bot.GoTo(9.8f);
  bot.Wait(0.6f, {Key::D, Key::Space});  // over the stakes
  bot.GoTo(14.4f);
  bot.Wait(0.6f, {Key::D, Key::Space});  // the hammer's plate
  bot.GoTo(21.9f);
  bot.Wait(0.6f, {Key::D, Key::Space});  // that of the crossbows
  bot.GoTo(33);
  bot.Wait(0.6f, {Key::D, Key::Space});  // and the trapdoor
  bot.GoTo(40.2f);
  bot.Wait(2);  // until the loose stone is down
  bot.GoTo(74);
  bot.FightItOut();
}

/// Whoever is nearest.
void Quarry(Bot& bot) {
  constexpr auto Watchman = EMonsterType::QJSwordman;
  // Tells without a helper are the boss's, so one W1_attack_1_1 belongs to the bear and the other
  // to the watchman. A rush isn't timed by its frame, so 0 will do.
  Duel duel(bot, 73,
            {{"W1_attack_1_1", 44, 4.2f},
             {"W1_stomp", 54, 4.6f},
             {"W1_quake", 54, 4.6f},
             {"W1_hurl", 45, 3.5f},
             {"W1_lob", 40, 3.5f},
             {"W1_curl", 62, 3.5f},
             {"W1_ball", 0, 3.5f, MeetTheRush},
             {"W1_attack_1_1", 36, 3.2f, RollThrough, Watchman},
             {"W1_attack_1_2", 38, 4.4f, RollThrough, Watchman}});
  duel.Fight([&](const Monster& bear) {
    const Monster* nearest = Bot::NearestEnemy();
    duel.Strike(nearest ? *nearest : bear);
  });
  Rest(bot, 24.6f);
}

/// She shoots him off the stem between his darts, and gets out of the way of his whirl.
void Clearing(Bot& bot) {
  constexpr float Middle = 34, WhirlReach = 2.4f, RoomBehindHim = 7.5f;  // the last from the middle
  Duel duel(bot, 74, {{"W1_attack_1_1", 36, 4.4f}, {"W1_vault", 45, Everywhere}, {"W1_dive", 25, Everywhere}});
  duel.Fight([&](const Monster& monkey) {
    const std::string& clip = Duel::ClipOf(monkey);
    const float x = monkey.Postion().x, ahead = monkey.FaceRight() ? 1 : -1;
    if (clip == "W1_attack_1_2" && Duel::FrameOf(monkey) < 92 && duel.Grasps("the whirl")) {
      // Facing right at 24 he is 10 short of the middle, more than 7.5, so there is too little
      // room at his back and she runs out ahead of him. The goal moves with him, 30 away, so that
      // she keeps running.
      if ((Middle - x) * ahead > RoomBehindHim) return void(duel.Approach(x + ahead * Everywhere, 0));
      // Otherwise she belongs behind him: when he faces right at 30, she waits if she is left of
      // 27.6, and if not she rolls leftward.
      return (x - Bot::She().x) * ahead > WhirlReach ? bot.Frame() : duel.Roll(x - ahead * Everywhere);
    }
    if (clip == "W1_dart" && Duel::FrameOf(monkey) < 26 && duel.Grasps("the perch")) return duel.Volley(monkey);
    const bool outOfReach = monkey.Postion().y > Bot::She().y + 4 || clip == "W1_coil";
    outOfReach ? bot.Frame() : duel.Strike(monkey);
  });
  Rest(bot, 44);
}

void BambooGorge(Bot& bot) {
  if (Bot::She().y > 17) return Clearing(bot);  // from the upper lantern
  bot.ClimbWall(13.9f, 9.5f);
  bot.HangOnRope({16, 14.4f});
  bot.HangOnRope({19.4f, 18.2f});
  bot.GoTo({22, 18});
  Clearing(bot);
}

void SnowStair(Bot& bot) {
  bot.GoTo({23.5f, 9.4f});
  bot.GoTo({21.2f, 11.6f});
  bot.TurnLamp(200);
  bot.GoTo(31);
  bot.FightItOut();
  bot.GoTo(50);
  bot.FightItOut();
}

void Workshop(Bot& bot) {
  bot.TurnLamp(200);
  bot.GoTo({19.4f, 5});
  bot.GoTo({22.8f, 7.4f});
  bot.TurnLamp(201);
  bot.GoTo(16.5f);
  bot.TurnLamp(202);
}

/// The props first, then the pillars, and the Lion himself when there is nothing to bring down.
void PillarHall(Bot& bot) {
  constexpr int FirstProp = 500013, FirstPillar = 500015, LastPillar = 500019;
  Duel duel(bot, 75,
            {{"W1_bite", 47, 5},
             {"W1_biteTwice", 47, 5},
             {"W1_biteTwice", 93, 5},
             {"W1_stomp", 60, 3.5f},
             {"W1_pounce", 98, 3.5f},
             {"W1_paw", 55, 3},
             {"W1_rush", 0, 3.2f, MeetTheRush}},
            {"Effect_Stage1_RockFall", 46, 2.3f});
  duel.Fight([&](const Monster& lion) {
    // Ids 500013 and 500014 are props, 500015 to 500019 pillars. The first that still stands is
    // dealt with, so the order of ids is the order of work.
    for (int id = FirstProp; id <= LastPillar; ++id) {
      const auto& thing = *ActorObjectMgr::Instance().Get<InteractiveItem>(id);
      if (thing.State == InteractiveItem::EState::WaitForDie || !thing.Self().Get<BoxCollider>().Enabled()) continue;
      if (id < FirstPillar) return duel.Strike(thing, 1.2f);
      if (MyPlayer::Instance()->InReach(EInteractState::InStick) == &thing) return bot.Frame({Key::H});
      // If she is at the pillar but it isn't the thing in reach, no frame has been run yet; the
      // loop goes on, in the end to the lion.
      if (!duel.Approach(thing.Postion().x, 0.2f)) return;
    }
    duel.Strike(lion);
  });
  Rest(bot, 509);
}

/// The Wick first, whenever it is there.
void Beacon(Bot& bot) {
  Duel duel(bot, 72,
            {{"W1_sweep", 48, 4.2f, GetAway},
             {"W1_haul", 52, 8.5f},
             {"W1_embers", 42, 3.2f},
             {"W1_embers", 130, 3.2f},
             {"W1_flare", 56, 4, GetAway},
             {"W1_attack_1_1", 46, 2.2f, RollThrough, EMonsterType::SummonSoul}},
            {"Effect_ZLN_S2", 50, 1.4f});
  duel.Fight([&](const Monster& lantern) {
    // Both are looked up anew in each call, since helpers may come and go during the fight.
    const Monster *wick = Monster::Find(105), *moth = Monster::Find(104);
    if (wick && wick->IsReady() && wick->CurActionState() != EActionState::dead) return duel.Strike(*wick, 1.6f);
    // The moth is struck only within 1.6 of her; when it is farther off, she keeps to the lantern.
    const bool pesters = moth && moth->IsReady() && moth->ActorParm()._state == ActorState::Normal &&
                         std::abs(moth->Postion().x - Bot::She().x) < 1.6f;
    duel.Strike(pesters ? *moth : lantern);
  });
}

void Dawn(Bot& bot) {
  // The route ends when the game is no longer in its run state, and PlayPlace then neither leaves
  // nor arrives.
  bot.Until("see the ending", 180, [&] {
    bot.Frame({Key::A});
    return !GameStateMgr::Instance().IsIn(EGameState_Run);
  });
}

const std::map<std::pair<int, int>, void (*)(Bot&)> Routes = {
    {{1, 1}, Ford},       {{1, 2}, Reeds},  {{1, 3}, WaterWheel},  {{1, 4}, LongBridge}, {{2, 1}, MountainGate},
    {{2, 2}, QuarryRoad}, {{2, 3}, Quarry}, {{2, 4}, BambooGorge}, {{3, 1}, SnowStair},  {{3, 2}, Workshop},
    {{3, 3}, PillarHall}, {{3, 4}, Beacon}, {{1, 5}, Dawn}};

}

// Left ends the route early and counts as done. Any other exception goes on to the caller, but
// m_Route is cleared first, so that it is set only while a route runs. A place with no entry is
// left straight away.
void Bot::PlayPlace() {
  const Place from = Here();
  const auto route = Routes.find(from);
  try {
    m_Route = from;
    if (route != Routes.end()) route->second(*this);
  } catch (const Left&) {
  } catch (...) {
    m_Route.reset();
    throw;
  }
  m_Route.reset();
  if (GameStateMgr::Instance().IsIn(EGameState_Run)) Here() == from ? Leave() : Arrive();
}

// Getting stuck is forgiven only if she is dead: she rises, and false says that the place isn't
// done. If she is stuck alive, the exception is passed on.
bool Bot::TryPlace() {
  try {
    PlayPlace();
    return true;
  } catch (const Stuck&) {
    if (MyPlayer::Instance()->CurActionState() != EActionState::dead) throw;
    Rise();
    return false;
  }
}
