/*
 * Makes buffs by class name from a shared map and runs their clock and stacks. Each buff copies
 * its table row when it is made; runUpdate then moves its timer on and, at the deadline, has the
 * owner's buff system remove it.
 */
#include "game/combat/buffs/BaseBuff.h"

#include "game/actors/Character.h"
#include "game/combat/BuffSystem.h"
#include "game/tables/BaseDataMananger.h"

BaseBuff::BaseBuff(Character& owner, EBuffType type, int id)
    : Owner(&owner),
      m_Row(BaseDataMananger::Instance().GetBuffInfo(id)),
      m_deadline(m_Row.deadline),
      m_times(m_Row.initTimes),
      m_maxTimes(m_Row.maxTimes),
      m_type(type),
      m_buffId(id) {}

BaseBuff::~BaseBuff() = default;

std::map<std::string, BaseBuff::Maker>& BaseBuff::Kinds() {
  // A local static, so registrations that run before main find the map built.
  static std::map<std::string, Maker> kinds;
  return kinds;
}

bool BaseBuff::IsKind(const std::string& className) { return Kinds().contains(className); }

std::shared_ptr<BaseBuff> BaseBuff::Make(const std::string& className, Character& owner, const BuffValue& value) {
  return IsKind(className) ? Kinds().at(className)(owner, value) : nullptr;
}

void BaseBuff::addTimes(int times) {
  using Mode = EBuffDoWithAdd;
  const Mode mode = m_Row.refreshMode;
  if (mode == Mode::refreshCD || mode == Mode::refreshCDAndaddTimes) m_timer = 0;
  // Added in 64 bits, so the sum can't overflow before it is capped.
  if (mode == Mode::addTimes || mode == Mode::refreshCDAndaddTimes)
    m_times = int(std::min<int64_t>(int64_t(m_times) + times, m_maxTimes));
  // At 4 of 10 seconds the timer becomes -6, which leaves 16.
  if (mode == Mode::addCD) m_timer -= m_deadline;
}

void BaseBuff::runUpdate(float dt) {
  m_timer += dt;
  if (m_timer >= m_deadline)
    removeBuff();
  else
    update(dt);
}

void BaseBuff::removeBuff() { Owner->Buff()->removeBuff(this); }
