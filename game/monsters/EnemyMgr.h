#pragma once
#include <array>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/Holds.h"
#include "game/core/Manager.h"
#include "game/monsters/EMonsterType.h"

class Actor;
class Monster;
struct MonsterReadInfo;

/// The fight: who takes part in it, and whose turn it is.
///
/// Of each kind of monster one holds the token and may attack. It goes to the nearest; where several of a kind crowd
/// her, it stays until its holder is hurt or passes it on. From the start of an attack it is stuck, and can't change
/// hands at all.
///
/// Nobody gets out of a fight by leaving an enemy behind, nor is kept in a place by one who can't follow: he has found
/// a way to her, and comes into the picture.
class EnemyMgr : public GameMgrBase<EnemyMgr> {
 public:
  /// A monster that has entered the fight, and lives.
  struct Enemy {
    int64_t id;
    Ref<Monster> monster;
    EMonsterType type;
    bool isOut = false;    // it is hurt, and gets no token
    bool isInner = false;  // it is within its token range of her
    float waited = 0;      // seconds since it held the token of its kind
    float lost = 0;        // seconds since it was last anywhere near her
  };

  bool Init() override;
  void Update() override;
  void CleanUp() override { clear(); }

  // --- the fight
  bool isInFight() const { return m_bisInFight; }
  void SetInFight(bool value);
  Event<bool> ChangeInFight;

  /// False when it has entered before.
  bool appendObj(Actor& obj);
  void removeId(int64_t id);
  /// The fight is over, and nobody holds a token.
  void clear();

  /// In the order in which they came.
  const std::vector<Enemy>& Enemies() const { return _enemies; }
  int getAmount() const { return int(_enemies.size()); }
  /// The player sees where he stands.
  static bool IsInPicture(const Monster& enemy);
  /// The ids of one kind; good until the next call, as are the two below.
  const std::vector<int64_t>& getEnemyInGroup(EMonsterType group);
  const std::vector<int64_t>& getInnerGroup(EMonsterType group);
  /// Those who may get a token.
  const std::vector<int64_t>& getTokenEnemy();

  // --- tokens
  bool hasToken(int64_t id) const;
  bool hasToken(const Monster& monster) const;
  /// 0: nobody.
  int64_t getTokenOwner(EMonsterType group) const { return _tokens[size_t(group)].owner; }
  /// Nothing happens while it is stuck.
  void setTokenOwner(EMonsterType group, int64_t id);
  void setStuckToken(EMonsterType group, bool stuck);
  void kickOut(int64_t id);
  void pullIn(int64_t id);

  // --- what hangs on the events of monsters
  /// The token of its kind goes to any other of those who crowd her.
  void DelegateSetToken(int64_t id);
  void DelegateSetTokenStuck(EMonsterType group, bool isStuck) { setStuckToken(group, isStuck); }
  void DelegateKickOut(int64_t id) { kickOut(id); }
  void DelegatePullin(int64_t id) { pullIn(id); }
  void DelegateRemove(int64_t id);
  void DelegateAddMonsterRead(int64_t id);

  // --- archers shoot together
  void BowAttackOrder();
  void RestartBowAtk();

  // --- behind a menu, or a drill's banner. The fight stands still as long as anybody holds it.
  void PauseAI(const Owner& who);
  void PauseAI() { PauseAI(Owner(this)); }
  void ResumeAI(const Owner& who);
  void ResumeAI() { ResumeAI(Owner(this)); }
  bool IsPause() const { return !m_Held.Free(); }

  // --- the bestiary: the kinds that she has defeated, in this game
  struct BestiarySaveStr {
    std::vector<int> known;
    void Fields(auto& f) { f("known", known); }
  };
  std::vector<MonsterReadInfo> getEnemyUIData(bool isBoss) const;
  /// She knows only those of whom she has been told.
  void ForgetMonsters();
  void Save();
  void Load();

  bool outputBulletLog = false;

 private:
  static constexpr size_t Kinds = size_t(EMonsterType::end);
  struct Token {
    int64_t owner = 0;
    bool stuck = false;
    float unused = 0;  // seconds since it changed hands or was last stuck
  };

  Enemy* Find(int64_t id);
  const std::vector<int64_t>& Ids(auto fits);
  void CheckTokens(float seconds);
  void UpdateInnerGroup();
  void BringAfterHer(float seconds);
  void Thaw();
  void Learn(int asset);

  bool m_bisInFight = false;
  std::vector<Enemy> _enemies;
  std::vector<int64_t> _enemiesBuffer;
  std::array<Token, Kinds> _tokens;
  float _timer = 0, _atkTimer = 0;
  Holds m_Held;
  std::vector<Ref<Monster>> _frozen;
  std::vector<int> m_Known;  // asset ids
};
