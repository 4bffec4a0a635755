/*
 * Plays the game through key presses, deciding from what the world shows. The verbs are loops
 * around Until, whose steps end in Frame: it first deals with cut scenes and guides, then sets the
 * keys, runs the game and notes how she moves. Step picks the keys for one frame of the way, and
 * GoTo, Leave and the fights are built on it. Time limits count the frames run by Frame, and
 * failure travels as a Stuck exception.
 */
#include "tests/support/bot/Bot.h"

#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/ideas/NewIdeaPage.h"
#include "game/ui/UIManager.h"

namespace {

constexpr float There = 0.25f;                      // this near to a goal
constexpr float WallAhead = 1.3f, GapAhead = 0.3f;  // where she jumps
constexpr float SafeDrop = 3.6f;                    // deeper than this is a gap
constexpr float BladeReach = 1.8f, BlowReach = 3.2f, Sight = 12, Storey = 3;
constexpr float DeathLasts = 7;
constexpr float Parked = -900;  // left of this she waits between two places

bool IsIn(EActionState state) { return Bot::Heroine().CurActionState() == state; }
bool Stands() { return Bot::Heroine().ActionPhysicsEx()->_IsGrounded; }
/// Another press would be her second jump.
bool TakesOff() {
  return IsIn(EActionState::playerJump) &&
         Bot::Heroine().State<ActionStatePlayerJump>(EActionState::playerJump).TakesOff();
}
bool Hangs() { return IsIn(EActionState::swing) || IsIn(EActionState::climbingWall); }

InteractiveItem& Thing(int id) {
  auto* thing = ActorObjectMgr::Instance().Get<InteractiveItem>(id);
  if (!thing) throw Bot::Stuck(fmt::format("there is no thing {}", id));
  return *thing;
}

// A thing that is still dying counts as gone already. An id that isn't registered throws instead.
bool IsGone(int id) {
  using State = InteractiveItem::EState;
  const InteractiveItem& thing = Thing(id);
  return !thing.Self().Active() || thing.State == State::Die || thing.State == State::WaitForDie;
}

bool HasFooting(Vector2 above, float depth) {
  return bool(Physics::Ray(above, {0, -1}, depth, Layers::Mask({"Floor", "Step"})));
}

// A fence doesn't count as a wall, so she runs on at it without jumping.
bool IsBlocked(Vector2 from, float way) {
  const RayHit hit = Physics::Ray(from, {way, 0}, WallAhead, Layers::Mask({"Default", "InteractiveFloor"}));
  return hit && hit.collider->Self().Name() != "Fence";
}

std::string WhoIsWhere() {
  const auto tell = [](const Character& who) {
    return fmt::format("at {:.1f},{:.1f} in state {}", who.Postion().x, who.Postion().y, ToText(who.CurActionState()));
  };
  std::string text = "she is " + tell(Bot::Heroine());
  for (const Monster* monster : ActorObjectMgr::Instance().Get<Monster>())
    if (monster->Self().Active() && monster->IsReady())
      text += fmt::format(", {} {}", monster->Self().Name(), tell(*monster));
  return text;
}

bool MustChoose() { return NewIdeaPage::Shown() && !NewIdeaPage::Shown()->IsCanCloseByInput; }

/// In an idea it makes for the last option, which is the newest.
Key KeyToGoOn(int press) {
  if (!MustChoose() || !NewIdeaPage::Shown()->Hears(InputMapData::EEventFunctionType::OK)) return Key::Return;
  const auto& list = NewIdeaPage::Shown()->Self().Child("FollowMC/center").Get<HandleSelect>();
  // The way leads from the lit option to the last one. A difference in height is settled first,
  // then the sideways one.
  const Vector3 way = list.Items().back()->Self().LocalPosition() - list.CurSelect()->Self().LocalPosition();
  if (way.y != 0) return way.y > 0 ? Key::UpArrow : Key::DownArrow;
  const float x = list.Items().back()->Self().LocalPosition().x;
  // With the last option already reached, even presses push its direction once more and odd ones
  // confirm it, so it is lit before Return comes.
  return way.x == 0 && press % 2 ? Key::Return : x > 0 ? Key::RightArrow : Key::LeftArrow;  // a direction lights it
}

}

Bot::Place Bot::Here() { return {LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part}; }
Vector2 Bot::She() { return Heroine().Postion(); }
MyPlayer& Bot::Heroine() { return *MyPlayer::Instance(); }
Key Bot::Toward(float x) { return x > She().x ? Key::D : Key::A; }

void Bot::Keep(const std::set<Key>& keys) {
  // A key in both sets stays down and makes no new press. Whoever needs a second press must let a
  // frame pass without the key.
  for (const Key key : m_Down)
    if (!keys.contains(key)) Input::Release(key);
  for (const Key key : keys)
    if (!m_Down.contains(key)) Input::Press(key);
  m_Down = keys;
}

void Bot::Listen() {
  constexpr int FramesAPress = 20, Patience = 120 * 60;
  const auto isTold = [] {  // behind the menu it stands still
    return (ScriptMgr::Instance().CheckLockMC() || MustChoose()) && !UIManager::Instance().IsShown(UIPage::MenuPage);
  };
  for (int frame = 0; isTold(); ++frame) {
    if (frame > Patience) throw Stuck("a cut scene doesn't end");
    // The key is down in one frame of 20, the 20th, and up in the rest, so that each time is a new
    // press. Frame 19 is press 0, frame 39 press 1.
    frame % FramesAPress == FramesAPress - 1 ? Keep({KeyToGoOn(frame / FramesAPress)}) : Keep({});
    m_Game.Frames(1);
    if (m_Watch) m_Watch();
  }
}

void Bot::Frame(const std::set<Key>& keys) {
  Listen();
  FollowGuides();
  Keep(keys);
  m_Game.Frames(1);
  ++m_Frames;
  // This comes before the look at the heroine, because she may not be there or ready while a place
  // changes.
  if (m_Route && Here() != *m_Route) throw Left();
  if (!MyPlayer::Instance() || !Heroine().IsReady()) return;
  m_Rise = Heroine().Self().Get<Body>().Velocity().y;
  // In the air the footing stays what it was, and Step measures her fall from it.
  if (Stands() || Hangs()) m_Footing = She().y;
  if (IsIn(EActionState::dead)) throw Stuck(fmt::format("she died at {:.1f},{:.1f}", She().x, She().y));
  if (m_Watch) m_Watch();
}

void Bot::Wait(float seconds, const std::set<Key>& keys) {
  for (int frame = 0; frame < int(seconds * 60); ++frame) Frame(keys);
}

void Bot::Until(std::string_view what, float seconds, const std::function<bool()>& step) {
  // The limit is checked only after a step has failed, so each step gets at least one try. A step
  // that never calls Frame would not move the clock, and the loop would not end.
  for (const int end = m_Frames + int(seconds * 60); !step();)
    if (m_Frames > end) throw Stuck(fmt::format("she could not {}: {}", what, WhoIsWhere()));
}

void Bot::Arrive() {
  Until("arrive", 30, [&] {
    Frame();
    return She().x > Parked && Stands();
  });
  Wait(0.3f);
}

void Bot::Rise() {
  LetGo();
  // The game is run directly, since Frame throws as soon as it sees her dead.
  m_Game.Run(DeathLasts);
  Arrive();
}

void Bot::Tap(Key key, float thenWait) {
  // Three frames down; the wait that follows lets the key go.
  Wait(0.05f, {key});
  Wait(thenWait);
}

void Bot::Face(float x) {
  Until("turn", 3, [&] {
    const bool faces = Heroine().FaceRight() == (x > She().x);
    // Once she faces the right way, a frame without keys releases the one that turned her.
    faces ? Frame() : Frame({Toward(x)});
    return faces;
  });
}

// --- getting about

void Bot::Step(Vector2 goal) {
  const Vector2 she = She();
  const float left = std::abs(goal.x - she.x), way = goal.x > she.x ? 1 : -1;
  // A wall counts only when the goal is further off than the wall is looked for; otherwise she
  // would jump at what stands behind her goal.
  const bool blocked = left > WallAhead && IsBlocked(she + Vector2(0, 0.3f), way);
  // A goal without a height lies at -1000, so this never holds for it.
  const bool below = left < 2.5f && goal.y > she.y + 0.1f;
  bool jump = false, run = left > There / 2;
  if (Stands()) {
    // From the floor she jumps at a wall, for a goal more than 1 above her, or at a gap. The ray
    // starts 0.5 above her, so it finds floor down to 3.1 below.
    jump = blocked || (below && goal.y > she.y + 1) ||
           (left > 1 && !HasFooting(she + Vector2(way * GapAhead, 0.5f), SafeDrop));
  } else if (Hangs()) {
    jump = true;
  } else if (m_Rise < 0) {
    // The allowed depth is taken from her last footing, not from where she is. With the footing at
    // 0 and her at 2, the ray of 5.6 starts at 2.1 and reaches down to -3.5.
    const float depth = she.y - m_Footing + SafeDrop;
    const bool overGround = HasFooting(she + Vector2(-way * GapAhead, 0.1f), depth);
    // Over a gap she saves the second jump until she is less than 1 above her last footing, which
    // carries her furthest.
    jump = blocked || below || (!overGround && she.y < m_Footing + 1);
    if (overGround && !HasFooting(she + Vector2(way * 0.7f, 0.5f), depth + 0.4f)) run = false;  // land while she can
  }
  std::set<Key> keys;
  if (run) keys.insert(Toward(goal.x));
  // Space is left out in the frame after it was down, so that the next jump is a new press.
  if (jump && !TakesOff() && !m_Down.contains(Key::Space)) keys.insert(Key::Space);
  Frame(keys);
}

void Bot::GoTo(Vector2 goal) {
  const auto isThere = [&] { return Stands() && std::abs(She().x - goal.x) < There && She().y > goal.y - 0.3f; };
  do
    Until(fmt::format("get to {},{}", goal.x, goal.y), 30, [&] {
      Step(goal);
      // An enemy in sight breaks off the run. Fight then returns true and the way begins again
      // with a fresh limit; without an enemy it returns false and she has arrived.
      return isThere() || (Stands() && NearestEnemy());
    });
  while (Fight());
  Wait(0.1f);
}

void Bot::Leave(bool right) {
  const Place from = Here();
  Until("leave", 400, [&] {
    if (Stands() && EnemyMgr::Instance().getAmount() > 0) FightItOut();
    // The goal moves along 10 ahead of her, so she keeps running until the place changes.
    Step({She().x + (right ? 10 : -10), Anywhere});
    return Here() != from;
  });
  Arrive();
}

void Bot::ClimbLadder(float x, float top) {
  Until("climb the ladder", 180, [&] {
    // A try that fails starts over from the foot, a little left of the ladder. W is held for as
    // long as she climbs, then D takes her off at the top.
    if (She().y < top - 0.3f) GoTo(x - 0.2f);
    Wait(0.3f, {Key::W});
    while (IsIn(EActionState::climbing)) Frame({Key::W});
    Wait(0.5f, {Key::D});
    return She().y > top - 0.3f;
  });
}

void Bot::ClimbWall(float x, float top) {
  // The climb is done with the dual blades, so a blow with J comes first when she holds something
  // else.
  if (WeaponMgr::Instance().CurWeapon() != WeaponType::DualBlade) Tap(Key::J, 1);
  GoTo(x - 0.6f);
  Until("climb the wall", 20, [&] {
    Wait(0.2f, {Key::Space});
    // Below the top H catches the wall again after each hop; above it, D carries her onto the
    // ledge.
    She().y > top ? Wait(0.4f, {Key::D}) : Tap(Key::H, 0.3f);
    return (Stands() && She().y > top - 0.3f) || IsIn(EActionState::swing);  // a ring above may catch her
  });
}

void Bot::HangOnRope(Vector2 ring) {
  Until("reach the rope", 10, [&] {
    // The goal lies under the ring, so that Step jumps when she is near. Another rope further than
    // 1 away doesn't count.
    Step({ring.x, ring.y - 2.4f});
    return IsIn(EActionState::swing) && std::abs(She().x - ring.x) < 1;
  });
  Wait(0.5f);
}

// --- using things

void Bot::Take(int id) {
  if (IsGone(id)) return;
  Until(fmt::format("take {}", id), 60, [&] {
    GoTo(Vector2(Thing(id).Postion()));
    Tap(Key::H, 0.6f);
    return IsGone(id);
  });
}

void Bot::Break(int id, Key attack) {
  Until(fmt::format("break {}", id), 90, [&] {
    if (IsGone(id)) return true;
    const float x = Thing(id).Postion().x;
    // She stops on the side she comes from: for a thing at 10 and her at 4, at 8.5.
    GoTo(x + (x > She().x ? -1.5f : 1.5f));
    Face(x);
    Tap(attack, 0.6f);
    return false;
  });
}

void Bot::Shoot(int id) {
  Until(fmt::format("shoot {}", id), 20, [&] {
    if (IsGone(id)) return true;
    Face(Thing(id).Postion().x);
    Tap(Key::L, 1.2f);
    return false;
  });
}

void Bot::TurnLamp(int id) {
  using State = InteractiveItem::EState;
  const Vector2 lamp = Thing(id).Postion();
  Until(fmt::format("turn {}", id), 90, [&] {
    // The state is read before each blow, so a lamp that is already right isn't struck again.
    if (Thing(id).State == State::WaitForActive || Thing(id).State == State::Active) return true;
    GoTo({lamp.x + (lamp.x > She().x ? -1.3f : 1.3f), lamp.y});
    Face(lamp.x);
    Tap(Key::J, 1.2f);
    return false;
  });
}

void Bot::Push(int id, float to) {
  const auto box = [id] { return Thing(id).Postion().x; };
  if (box() >= to) return;
  Until("get hold of the box", 10, [&] {
    Frame({Key::D});
    return Heroine().InReach(EInteractState::InBox);
  });
  // She grips the box with H before D is added, and H stays down while she pushes.
  Wait(0.3f, {Key::H});
  Until("push the box", 20, [&] {
    Frame({Key::H, Key::D});
    return box() >= to;
  });
  Wait(0.3f);
}

// --- fighting

Monster* Bot::NearestEnemy() {
  Monster* nearest = nullptr;
  float least = Sight;
  for (const auto& enemy : EnemyMgr::Instance().Enemies()) {
    if (!enemy.monster) continue;
    const Vector2 way = Vector2(enemy.monster->Postion()) - She();
    // The limit shrinks with each nearer enemy found. One that is 3 or more above or below is left
    // out, however close.
    if (std::abs(way.y) < Storey && glm::length(way) < least) nearest = enemy.monster.Get(), least = glm::length(way);
  }
  return nearest;
}

/// A moment of it: she rolls through who strikes at her, closes in, and uses the great sword on what the blades don't
/// get through.
void Bot::Attack(const Monster& enemy) {
  const Vector2 at = enemy.Postion(), way = at - She();
  // He threatens when he attacks and looks her way: with him on her right, that is when he faces
  // left.
  const bool threatens = enemy.CurActionState() == EActionState::attack && enemy.FaceRight() == (way.x < 0);
  if (threatens && std::abs(way.x) < BlowReach && Stands()) {
    // One frame turns her toward him, so that the roll goes through him and not away.
    Frame({Toward(at.x)});
    return Frame({Toward(at.x), Key::I});
  }
  if (Heroine().Property()->getCurHPPercent() < DrinkBelow && PackageMgr::Instance().Count(ItemID::Potion) > 0)
    return Tap(Key::U, 0.3f);
  // A door within 1 ahead is struck from here, since running at an enemy behind it would get her
  // nowhere.
  const bool door =
      bool(Physics::Ray(She() + Vector2(0, 1), {way.x > 0 ? 1 : -1, 0}, 1, Layers::Mask({"InteractiveEvent"})));
  if (std::abs(way.x) > BladeReach && !door) return Step({at.x, Anywhere});
  // Almost on top of him she doesn't turn, as his side could change with every frame.
  if (Heroine().FaceRight() != (way.x > 0) && std::abs(way.x) > There) return Frame({Toward(at.x)});
  // An enemy more than 1.2 above is struck with the blades out of a jump; the great sword is for
  // those lower down.
  if (way.y > 1.2f && Stands()) Tap(Key::Space, 0.1f);
  const bool great = way.y <= 1.2f && WeaponMgr::Instance().IsHadWeapon(WeaponType::GreatSword) &&
                     (enemy.Property()->hasShield() || enemy.CurActionState() == EActionState::monsterDefence);
  // A frame without keys makes the blow that follows a new press.
  Frame();
  Tap(great ? Key::K : Key::J, 0.05f);
}

bool Bot::Fight() {
  if (!NearestEnemy()) return false;
  Until("win the fight", 240, [&] {
    // The nearest enemy is sought anew in each step, since the last one may have fallen or another
    // come closer.
    const Monster* enemy = NearestEnemy();
    enemy ? Attack(*enemy) : Frame();
    return !enemy;
  });
  return true;
}

/// When nobody comes for a while, somebody is waiting out of sight further on.
void Bot::FightItOut() {
  constexpr int Lull = 8 * 60;
  int alone = 0;  // frames
  Until("end the fight", 400, [&] {
    const auto& enemies = EnemyMgr::Instance().Enemies();
    // Frames are counted only while the list is empty, and any enemy sets them back to 0. After
    // 480, or 8 seconds, she moves on to the right.
    alone = enemies.empty() ? alone + 1 : 0;
    if (enemies.empty())
      alone < Lull ? Frame() : Step({She().x + Sight, Anywhere});
    else if (!Fight())
      Step(enemies.front().monster->Postion());
    // An empty list doesn't end it, because another wave may follow; the manager decides.
    return !EnemyMgr::Instance().isInFight();
  });
}
