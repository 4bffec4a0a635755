/*
 * Holds the buffs of one character, at most one of a type, and ticks them in the order they came.
 * Removal has two steps: removeBuff marks a buff and runs its onRemove, and Flush takes the marked
 * ones out of the list, at the end of onUpdate or of RemoveAtOnce.
 */
#include "game/combat/BuffSystem.h"

#include "engine/scene/Time.h"
#include "game/actors/Character.h"
#include "game/combat/BehindMenu.h"
#include "game/tables/BaseDataMananger.h"

void BuffSystem::reset(Character* owner) {
  Owner = owner;
  m_buffs.clear();
  m_preDeleteBuffs.clear();
}

// --- coming

void BuffSystem::addBuff(int id, const BuffValue& value) {
  const auto dead = [&] { return Owner->CurActionState() == EActionState::dead; };
  if (dead()) return;
  const std::string& className = BaseDataMananger::Instance().GetBuffInfo(id).className;
  std::shared_ptr<BaseBuff> buff;
  Guard(className, [&] { buff = BaseBuff::Make(className, *Owner, value); });
  if (!buff) return Log::Error("{}: can't have the buff {}", Owner->Name(), id);

  // The new object is needed to learn its type. If that type is there already, it only gets its
  // onRequest and is dropped, and the present one is stacked.
  if (BaseBuff* present = findBuff(buff->getBuffType())) {
    if (IsLeaving(present)) return;
    buff->onRequest();
    present->addTimes(1);
    return;
  }
  // Asked after the stacking, so immunity doesn't keep a debuff that is already there from
  // growing.
  if (buff->getBuffEffect() == EBuffEffect::debuff && findBuff(EBuffType::ImmuneDeBuff)) return;
  buff->onRequest();
  buff->init();
  m_buffs.push_back(buff);
  // The owner may die in init, when the buff isn't in the list yet and removeAll can't find it.
  if (dead()) removeBuff(buff.get());  // of its first bite
}

BaseBuff* BuffSystem::findBuff(EBuffType type) const {
  const auto found = std::ranges::find(m_buffs, type, &BaseBuff::getBuffType);
  return found == m_buffs.end() ? nullptr : found->get();
}

BaseBuff* BuffSystem::findBuffById(int id) const {
  const auto found = std::ranges::find(m_buffs, id, &BaseBuff::BuffId);
  return found == m_buffs.end() ? nullptr : found->get();
}

/// A buff that is added by another's tick has its first one in the same pass.
void BuffSystem::onUpdate() {
  // Walked by index with the size read anew, because a tick may add buffs and move the list. The
  // copied pointer keeps the buff alive until its tick returns.
  if (!m_buffs.empty() && !BehindMenu())
    for (size_t i = 0; i < m_buffs.size(); ++i) std::shared_ptr(m_buffs[i])->runUpdate(Time::Delta());
  Flush();
}

// --- going

bool BuffSystem::IsLeaving(const BaseBuff* buff) const { return std::ranges::count(m_preDeleteBuffs, buff) > 0; }

void BuffSystem::removeBuff(BaseBuff* pBuff) {
  if (!pBuff || findBuff(pBuff->getBuffType()) != pBuff || IsLeaving(pBuff)) return;
  // Marked before onRemove runs, so a second call from in there turns back at the check above.
  m_preDeleteBuffs.push_back(pBuff);
  pBuff->onRemove();
}

void BuffSystem::removeAll() {
  // Over a copy, since onRemove may change the list.
  for (const auto& buff : std::vector(m_buffs)) removeBuff(buff.get());
}

void BuffSystem::RemoveAtOnce(EBuffEffect effect) {
  for (const auto& buff : std::vector(m_buffs))
    if (buff->getBuffEffect() == effect) removeBuff(buff.get());
  Flush();
}

void BuffSystem::Flush() {
  std::erase_if(m_buffs, [&](const auto& buff) { return IsLeaving(buff.get()); });
  m_preDeleteBuffs.clear();
}
