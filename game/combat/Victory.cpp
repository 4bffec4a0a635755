/*
 * Tells the rest of the game whether the heroine can be hurt and how far a fight has got. The
 * answers combine the enemy manager's list and fight flag with one flag kept here, which
 * HasLastBlow sets for a boss and a change of the fight clears.
 */
#include "game/combat/Victory.h"

#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/bullets/Bullet.h"
#include "game/core/SingletonMaking.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/InScene.h"

namespace {

struct Victory : Singleton<Victory>, Tracked {
  bool m_IsWon = false;
  // Both values of the argument clear the flag, so a victory doesn't outlast its fight.
  void OnFight(bool) { m_IsWon = false; }
};

bool IsBoss(const Character& who) {
  const auto* monster = who.ParmAs<MonsterParam>();
  return monster && monster->_grade == EMonsterGrade::BigBOSS;
}

}

bool SheIsBeyondHarm() { return InScene() || Victory::Instance().m_IsWon; }

bool AnEnemyIsLeft() { return EnemyMgr::Instance().getAmount() > 0; }

bool EnemiesAreOutOfSight() {
  return AnEnemyIsLeft() && std::ranges::none_of(EnemyMgr::Instance().Enemies(), [](const EnemyMgr::Enemy& enemy) {
           return enemy.monster && EnemyMgr::IsInPicture(*enemy.monster);
         });
}

bool SheHasToFight() { return EnemyMgr::Instance().isInFight() && (AnEnemyIsLeft() || !Victory::Instance().m_IsWon); }

bool TheFightIsOver() { return !EnemyMgr::Instance().isInFight() && !AnEnemyIsLeft(); }

void HasLastBlow(const Character& who) {
  if (!IsBoss(who)) return;
  // Gathered first, because DestroyBullet takes bullets out of the registry that is being walked.
  std::vector<Ref<Bullet>> thrown;
  for (Bullet* bullet : ActorObjectMgr::Instance().Get<Bullet>())
    if (bullet->BtParam()._ownerID == who.ActorParm().ID) thrown.push_back(bullet);
  for (const Ref<Bullet>& bullet : thrown)
    if (bullet) bullet->DestroyBullet();

  EnemyMgr& fight = EnemyMgr::Instance();
  Victory& victory = Victory::Instance();
  fight.ChangeInFight.Add(&victory, &Victory::OnFight);
  // The dying boss may still be listed, so it is passed over; any other listed boss keeps the flag
  // down.
  victory.m_IsWon = fight.isInFight() && std::ranges::none_of(fight.Enemies(), [&](const EnemyMgr::Enemy& enemy) {
                      return enemy.monster && enemy.monster.Get() != &who && IsBoss(*enemy.monster);
                    });
}
