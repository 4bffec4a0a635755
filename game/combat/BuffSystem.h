#pragma once
#include <memory>
#include <vector>

#include "game/combat/buffs/BaseBuff.h"

/// The buffs of a character. One that is removed has its parting effects at once, but is still found, and ticks, until
/// the end of its owner's next update; to ask for it again meanwhile does nothing.
class BuffSystem {
 public:
  explicit BuffSystem(Character* owner) { reset(owner); }
  /// Drops everything without its parting effects.
  void reset(Character* owner);

  /// Adds what this row of the table "BuffForm" names, or stacks it. The dead take none, the immune no new debuff.
  void addBuff(int id, const BuffValue& value = {});
  BaseBuff* findBuff(EBuffType type) const;
  /// By the id of the kind's own row.
  BaseBuff* findBuffById(int id) const;

  void removeBuff(BaseBuff* pBuff);
  void removeAll();
  /// Those that help, those that harm; these two are gone at once.
  void removeAllBuff() { RemoveAtOnce(EBuffEffect::buff); }
  void removeAllDeBuff() { RemoveAtOnce(EBuffEffect::debuff); }

  void onUpdate();

 private:
  bool IsLeaving(const BaseBuff* buff) const;
  void RemoveAtOnce(EBuffEffect effect);
  void Flush();

  Ref<Character> Owner;
  std::vector<std::shared_ptr<BaseBuff>> m_buffs;
  std::vector<const BaseBuff*> m_preDeleteBuffs;
};
