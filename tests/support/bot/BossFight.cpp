/*
 * Brings the heroine to a boss, starts the fight and moves it on by stages, with a bot at the
 * keys. Enter comes first, as it stores the boss case that the others read; Call must have found
 * the boss before AdvanceTo or DrawOut use him. Endure is the loop beneath DrawOut.
 */
#include "tests/support/bot/BossFight.h"

#include "engine/physics/Body.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/progression/items/PackageMgr.h"

void BossFight::Enter(const BossCase& boss, GameLevel level) {
  m_Boss = boss;
  // A watch from an earlier fight would go on healing her and counting in this one.
  m_Bot.m_Watch = nullptr;
  m_Bot.LetGo();
  game.Restart(EGameState_CG, {fmt::format("--level={},{}", boss.level, boss.part)});
  if (!game.RunTo(EGameState_Run, 20)) throw std::runtime_error("there is no such place");
  She().setGameLevel(level);
  m_Bot.Arrive();
}

void BossFight::Arm() {
  constexpr int GreatSword = 20002, Bow = 20003;
  for (const int weapon : {GreatSword, Bow}) PackageMgr::Instance().AddItem(weapon, 1, false);
}

void BossFight::CountHerLosses() {
  m_Lost = 0;
  // The loss is read as what is missing from full health, so she must be refilled after each
  // count, or the same wound would count again.
  m_Bot.m_Watch = [this] {
    m_Lost += She().Property()->getMaxHP() - She().Property()->getCurHP();
    She().Property()->addCurHPToMax();
  };
}

void BossFight::Call() {
  m_Stage = 1;
  Put(m_Boss.approach.x);
  m_Bot.Until("call the boss", 10, [&] {
    m_Bot.Frame({Key::D});
    return Monster::Find(m_Boss.id);
  });
  m_Bot.Until("begin the fight", 30, [&] {
    m_Bot.Frame();
    return !She().IsLock() && Boss().IsReady() && Boss().ActorParm()._state != ActorState::Invincible;
  });
}

void BossFight::AdvanceTo(int stage) {
  while (m_Stage < stage) {
    ++m_Stage;
    if (m_Boss.advance) {
      m_Boss.advance(*this, m_Stage);
      continue;
    }
    CharacterProperty& health = *Boss().Property();
    // The boss is left just under the border of the stage. With 3 stages, stage 2 gives 2/3 -
    // 0.02, about 0.65 of his health, and stage 3 about 0.31.
    const float left = float(m_Boss.stages - m_Stage + 1) / float(m_Boss.stages) - 0.02f;
    Boss().BeHit(health.getCurHP() - left * health.getMaxHP(), false);
  }
}

void BossFight::Put(float x) {
  She().SetPostion({x, m_Boss.approach.y + 0.05f, 0});
  She().Self().Get<Body>().SetVelocity({0, 0});
}

const std::string& BossFight::Clip() const { return Boss().Animation()->CurAniName(); }

bool BossFight::Endure(float seconds, const std::function<bool()>& until, const std::set<Key>& keys) {
  for (int frames = int(seconds * 60); frames > 0; --frames) {
    if (until()) return true;
    She().Property()->addCurHPToMax();
    m_Bot.Frame(keys);
    for (const Character* who : std::initializer_list<Character*>{&She(), Monster::Find(m_Boss.id)}) {
      // When the boss can't be found, the approach point stands in for him and the check passes
      // on.
      const Vector2 at = who ? Vector2(who->Postion()) : m_Boss.approach;
      if (at.x < m_Boss.left || at.x > m_Boss.right || at.y < m_Boss.approach.y - 0.5f)
        throw std::runtime_error(fmt::format("{} has left the arena: {},{}", who->Self().Name(), at.x, at.y));
    }
  }
  return until();
}

bool BossFight::DrawOut(const BossCase::Skill& skill) {
  return Endure(120, [&] {
    const float x = Boss().Postion().x, middle = (m_Boss.left + m_Boss.right) / 2;
    // She is moved only while she stands, and to the side of him that faces the middle. In an
    // arena from 0 to 20 with him at 4, a distance of 2 puts her at 6.
    if (She().CurActionState() == EActionState::stand) Put(x + (x < middle ? skill.distance : -skill.distance));
    return Clip() == skill.clip;
  });
}
