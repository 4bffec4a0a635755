#pragma once
#include "game/actors/Character.h"
#include "game/core/Holds.h"
#include "game/monsters/MonsterPropertyData.h"

class CharacterBaseData;
class SceneHpSilder;
class SkeletonSlot;
enum class EMove;

struct MonsterParam : CharacterParam {
  std::string _aiAssetName, _aiAssetName_Hard;  // its trees: for Easy and Normal, for Hard and Hell

  // from its row in the table, as a life begins
  EMonsterType _monsterType{};
  ESuppressMonsterType _suppressMonsterType{};  // how it takes heavy hits
  ESuppressMonsterType _breakType{};            // once its shield is broken
  ESuppressMonsterType _stunType{};             // while it is stunned
  EMonsterWorld _world{};
  EMonsterGrade _grade{};
  bool isOfficial = false;
  float tokenRange = 0;
  float attackRangeY = 0;
  int defBuffTimes = 0;
  float defBuffTime = 0;
  float defTime = 0;

  // from whoever creates it
  std::string _intoFightName, _idleName;  // clips; empty: the usual ones
  float _skillCD = 0;
  bool _joinsFight = false;  // a fight was on: it isn't seen before its entrance
};

/// A monster can be in all the states there are.
class MonsterActionStateSystem : public ActionStateFSMSystem {};

/// An enemy, a boss, or somebody who only stands about. Its tree decides what it does, and the table of the difficulty
/// how well. Nothing hurts it before its tree has brought it into the fight.
class Monster : public Character {
 public:
  /// None, with a line in the log, without a record or a template. An id that is taken gives the monster that has it,
  /// as it is.
  static Monster* CreateMonsterTemp(int id, const CharacterBaseData* data, Vector3 position, bool isFaceRight,
                                    const std::string& intoFightName = "", const std::string& idleName = "",
                                    float skillCD = 0);
  /// The monster with this id, or none.
  static Monster* Find(int64_t id);

  MonsterParam& Param() const { return static_cast<MonsterParam&>(ActorParm()); }

  int GetLayer() const override;
  void Init() override;
  void DoUpdate() override;
  void DoLateUpdate() override;
  void DoDisable() override;
  void InitActionStateSystem() override;
  void InitProperty() override;
  void InitPhysics() override;

  /// Its time stands still as long as anybody holds it: a menu, a drill, a scene that has hidden it.
  void Hold(bool val, const Owner& who);
  bool IsHeld() const { return !m_Held.Free(); }

  // --- hits and falls
  void BeHit(float damage, bool isCrit) override;
  void Suffer(float damage, bool isCrit) override;
  void TouchGround() override;
  /// It has lain long enough: it stands up, roars or rolls away.
  void HitGroundFinish(Character*) override;
  /// Tells its tree to guard. It hangs on HitGroundFinishEvent while the monster isn't on its feet to do so.
  void DelegateDefMsg(Character*);

  // --- verbs
  using Character::Roll;
  void SetActorFace(bool val) override;
  void Turn(bool isRight) override;
  /// Turns first, if it looks the other way.
  bool Run(bool isRight) override;
  void Walk(bool isRight) override;
  /// Goes this way backwards.
  void BackAway(bool isRight) override;
  void MoveOver() override;
  void Jump() override;
  void JumpDown() override;
  void Roll(float time) override;
  void Attack() override;
  void AttackByName(const std::string& name, bool loop) override;
  void Climbing(bool isUp) override;
  void ClimbingAttack(bool isUp) override;
  void ClimbingStop() override;
  void PlayAni(int state) override;
  void PlayAni(const std::string& name, bool isLoop) override;
  void BeginDef(float time) override;
  void DefBeHit() override;
  void DestoryDef(float value) override;
  void FinishDef() override;

  // --- its look
  /// Takes its other set of weapons, or the first one again: "W1" and "W2" change places in the names of its clips.
  void ChangeAniName();
  void ChangeMonster(EMonsterType) { ChangeAniName(); }
  /// Its bar is full, and shows from the first hit on.
  void ReadyHPBar();
  /// Where the star is that announces its blow; empty while there is none.
  Bounds Star() const;

  bool m_Flies = false;  // it lands only where it was thrown down

  ESuppressMonsterType _suppressMonsterType{};  // how it takes heavy hits just now
  /// After a stun or a fall it takes them as before; a shield that is broken stays so.
  void RecoverSuppressType();

 private:
  void ShowStar();
  void InitAniNames();
  void InitAI();
  void TakeRow();
  void InitHPSlider();
  /// What its creator wants of it; true before its start and after it.
  void Arrive();
  void DelegateStopAI(int64_t);
  void DelegateCloseBossHP(int64_t);
  void Move(EMove how, bool faceRight, bool toRight, float speed);
  /// Its state of this id, if it is in it.
  template <class T>
  T* In(EActionState id) const {
    return CurActionState() == id ? &State<T>(id) : nullptr;
  }

  Ref<SceneHpSilder> m_HPSilder;  // none for a big boss
  Holds m_Held;
  Ref<SkeletonSlot> m_Star;  // announces his blows; only some have one
  bool m_StarShows = false;
  bool m_HasBegun = false;  // from then on it is shown again, and not new
};
