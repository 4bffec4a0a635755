#include "tests/support/bot/BossFight.h"

#include "engine/base/Random.h"
#include "engine/physics/Body.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/Seeds.h"

void BossFight::Enter(const BossCase& boss, GameLevel level) {
  m_Boss = boss;
  game.Restart(EGameState_CG, {fmt::format("--level={},{}", boss.level, boss.part)});
  if (!game.RunTo(EGameState_Run, 20)) throw std::runtime_error("there is no such place");
  She().setGameLevel(level);
  m_Bot.Arrive();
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
    const float left = float(m_Boss.stages - m_Stage + 1) / float(m_Boss.stages) - 0.02f;
    Boss().BeHit(health.getCurHP() - left * health.getMaxHP(), false);
  }
}

void BossFight::Put(float x) {
  She().SetPostion({x, m_Boss.approach.y + 0.05f, 0});
  She().Self().Get<Body>().SetVelocity({0, 0});
}

const std::string& BossFight::Clip() const { return Boss().Animation()->CurAniName(); }

bool BossFight::Endure(float seconds, const std::function<bool()>& until) {
  for (int frames = int(seconds * 60); frames > 0; --frames) {
    if (until()) return true;
    She().Property()->addCurHPToMax();
    m_Bot.Frame();
    for (const Character* who : std::initializer_list<Character*>{&She(), Monster::Find(m_Boss.id)}) {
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
    if (She().CurActionState() == EActionState::stand) Put(x + (x < middle ? skill.distance : -skill.distance));
    return Clip() == skill.clip;
  });
}

TEST_P(EveryBoss, UsesEachOfItsSkills) {
  for (const GameLevel level : {GameLevel::Normal, GameLevel::Hard}) {
    Enter(GetParam(), level);
    Random::Seed(1);
    Call();
    for (const auto& skill : m_Boss.skills) {
      AdvanceTo(skill.stage);
      EXPECT_TRUE(DrawOut(skill)) << skill.clip;
      if (level != GameLevel::Normal) continue;
      Endure(skill.middle, [] { return false; });
      Shot(fmt::format("Boss{}_{}", m_Boss.id, skill.clip), {960, 540});
    }
  }
}

TEST_P(EveryBoss, BeatsWhoOnlyStandsAndStrikesAndIsWholeAgainAfterHerDeath) {
  Enter(GetParam());
  const float lantern = Bot::She().x;
  Random::Seed(1);
  Call();
  const Vector2 start = Boss().Postion();
  AdvanceTo(2);
  const auto mash = [&] {
    m_Bot.Until("be beaten", 180, [&] {
      m_Bot.Wait(0.1f, {Key::J});
      m_Bot.Wait(0.1f);
      return !Monster::Find(m_Boss.id);
    });
  };
  ASSERT_THAT(mash, testing::ThrowsMessage<Bot::Stuck>(testing::HasSubstr("she died")));

  game.Run(7);
  m_Bot.Arrive();
  EXPECT_NEAR(Bot::She().x, lantern, 1.5);
  EXPECT_FALSE(Monster::Find(m_Boss.id) || EnemyMgr::Instance().isInFight());
  Call();
  EXPECT_EQ(Boss().Property()->getCurHPPercent(), 1);
  EXPECT_NEAR(Boss().Postion().x, start.x, 0.5);
  EXPECT_EQ(EnemyMgr::Instance().getAmount(), 1);
  AdvanceTo(m_Boss.stages);
  EXPECT_TRUE(DrawOut(m_Boss.skills.back()));
}

TEST_P(EveryBoss, IsBeatenOnEasyByPressesAlone) {
  for (int seed = 1; seed <= Seeds(1); ++seed) {
    Enter(GetParam(), GameLevel::Easy);
    Random::Seed(uint64_t(seed));
    EXPECT_NO_THROW(m_Bot.PlayPlace());
    EXPECT_FALSE(LevelMgr::Instance().IsCurrent(m_Boss.level, m_Boss.part));
  }
}

TEST_P(EveryBossFalls, InTheMiddleOfEachSkillAndTheWayOpens) {
  for (const auto& skill : GetParam().skills) {
    Enter(GetParam());
    Random::Seed(2);
    Call();
    AdvanceTo(skill.stage);
    ASSERT_TRUE(DrawOut(skill));
    Endure(skill.middle, [] { return false; });
    Boss().BeHit(Boss().Property()->getMaxHP(), false);
    ASSERT_TRUE(Endure(10, [&] { return !Monster::Find(m_Boss.id); }));
    if (&skill == &GetParam().skills.front()) Shot(fmt::format("Boss{}_fallen", m_Boss.id), {960, 540});
    EXPECT_EQ(EnemyMgr::Instance().getAmount(), 0);
    ASSERT_NO_THROW(m_Bot.Leave());
    EXPECT_FALSE(EnemyMgr::Instance().isInFight() || ScriptMgr::Instance().LockUI || She().IsLock());
  }
}
