#pragma once
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "game/core/BaseData.h"

/// Each goes by other names elsewhere:
///
///   WeaponType   its key   the key's action   the controller's verb   her clips
///   DualBlade    J         Attack             AttackX                 W1_…
///   GreatSword   K         SpeacilAttack      AttackY                 W2_…
///   LongBow      L         BowAttack          AttackI                 W3_…
enum class WeaponType { DualBlade, GreatSword, LongBow, AW };
ENUM_NAMES(WeaponType, DualBlade, GreatSword, LongBow, AW)

/// Letters of the combo input: attack buttons and directions.
enum class AttackType { None, J, K, L, D, A, W, S };
ENUM_NAMES(AttackType, None, J, K, L, D, A, W, S)

/// The heroine's moves: what follows what, by which keys, in which window.
class PlayerAttackFormsData : public BaseData {
 public:
  enum class Trigger { down = 1, click, up, hold, other, Auto };
  enum class State { stand, jump, run };
  enum class Connect { None, Int, Cwp, Atk, Gap, LastGap };

  struct AttackFormsData {
    int ID = 0;
    WeaponType WType = WeaponType::DualBlade;
    std::string Name;
    std::string Info;         // the keys, after the prefix of the form before it
    std::string SuccessInfo;  // the prefix for what follows
    Connect ConectWay = Connect::None;
    std::string AniName;  // none: it only sets the prefix
    bool Loop = false;
    Trigger TriggerType = Trigger::down;
    float Time = 0;
    int SuccessID = 0, DefeateID = 0, EndID = 0, GroundID = 0;  // 0: no form
    bool IsClear = false;
    State mState = State::stand;
    bool CanTurn = false;
    std::vector<Connect> HadPoints;
  };

  /// A move as the skill page lists it.
  struct AttackUIData {
    int ID = 0;
    WeaponType WType = WeaponType::DualBlade;
    std::string Name, Type, Info, State, Detial;
    std::vector<int> FormsID;  // for a preview that performs it; the table has no such column
    float XOffset = 0;
    std::string AniName;
  };

  void SetBaseData(const std::string& text) override;
  void SetBaseUIData(const std::string& text);

  /// The form that these keys bring at the first of the points that isn't past; with useNone, one that needs no window
  /// comes first.
  const AttackFormsData* GetAttackFormsData(const std::string& info, Trigger trigger, Connect connect, State state,
                                            const std::vector<Connect>* points, bool useNone) const;
  const AttackFormsData* GetAttackFormsData(int id) const;
  const AttackUIData* GetAttackUIData(int id) const;
  /// The moves of this weapon and those of any (AW), in the table's order.
  std::vector<AttackUIData> GetAttackUIData(WeaponType weapon) const;

 private:
  std::vector<AttackFormsData> m_AttackForms;
  OrderedMap<int, AttackUIData> m_AttackUIForms;
};

inline const auto& NamesOf(PlayerAttackFormsData::Trigger) {
  using T = PlayerAttackFormsData::Trigger;
  static constexpr EnumName<T> names[] = {{"down", T::down}, {"click", T::click}, {"up", T::up},
                                          {"hold", T::hold}, {"other", T::other}, {"auto", T::Auto}};
  return names;
}
ENUM_NAMES(PlayerAttackFormsData::State, stand, jump, run)
ENUM_NAMES(PlayerAttackFormsData::Connect, None, Int, Cwp, Atk, Gap, LastGap)
