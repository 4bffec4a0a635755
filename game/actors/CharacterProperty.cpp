/*
 * Keeps the numbers of a character and what happens when they run out. CharacterPropertyData holds
 * base values and the sums of their modifiers, and works out a value when it is asked for.
 * CharacterProperty holds what is used up on top of that: HP, manual and shield. Losses of HP end
 * in reduceCurHP, which starts the death through the state system, and a broken shield changes the
 * monster that wore it. onUpdate lets the heroine regain HP and manual.
 */
#include "game/actors/CharacterProperty.h"

#include <algorithm>
#include "engine/base/ErrorWatch.h"

#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/combat/BuffSystem.h"
#include "game/core/CSVReader.h"
#include "game/core/MessageManager.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

namespace {

constexpr int DiesInTheAir = 100115;                 // the one monster that doesn't wait for its landing
constexpr float SpeedWithoutShield = 3.2f;           // added
constexpr float HPInterval = 1, ManualInterval = 2;  // seconds after which the heroine regains some
constexpr float ManualBreak = 4, ManualBreakWhenEmpty = 8;

/// A table's cell can name `end` too, which is none.
bool Exists(EActorProperty type, EBuffPropertyOperator opType = {}) {
  // The values index arrays, so `end` has to be stopped before it is used as a place in them.
  const bool exists = type < EActorProperty::end && opType < EBuffPropertyOperator::end;
  if (!exists) Log::Error("\"end\" is no property and no operation");
  return exists;
}

}

// --- values and their modifiers

float CharacterPropertyData::getValue(EActorProperty type) const {
  if (!Exists(type)) return 0;
  const auto i = size_t(type);
  // Row 0 is added, row 1 scales the sum: a base of 10 with 2 and 0.5 gives (10 + 2) * 1.5 = 18.
  // Factors add up among themselves, so two of 0.5 double the value.
  return (m_props[i] + m_propsOperate[0][i]) * (1 + m_propsOperate[1][i]);
}

void CharacterPropertyData::setValue(EActorProperty type, float value) {
  if (Exists(type)) m_props[size_t(type)] = value;
}

// The number returned is what removeBuffValue needs to undo this; 0 means that nothing was added.
int CharacterPropertyData::addBuffValue(EActorProperty type, EBuffPropertyOperator opType, float v) {
  if (!Exists(type, opType)) return 0;
  m_buffProperty.push_front({type, opType, v, ++m_increaseId});
  m_propsOperate[size_t(opType)][size_t(type)] += v;
  return m_increaseId;
}

bool CharacterPropertyData::removeBuffValue(int id) {
  for (auto it = m_buffProperty.begin(); it != m_buffProperty.end(); ++it) {
    if (it->id != id) continue;
    // The sums are kept beside the list, so both have to change together; getValue reads nothing
    // but the sums.
    m_propsOperate[size_t(it->operaType)][size_t(it->propType)] -= it->value;
    m_buffProperty.erase(it);
    return true;
  }
  return false;
}

// Points at the stored modifier, so it mustn't be used after that one is removed.
const BuffProperty* CharacterPropertyData::getBuffValue(int id) const {
  for (const BuffProperty& modifier : m_buffProperty)
    if (modifier.id == id) return &modifier;
  return nullptr;
}

// Base values stay; just the modifiers and their sums go.
void CharacterPropertyData::clear() {
  m_buffProperty.clear();
  m_propsOperate = {};
}

void CharacterPropertyData::readInitConfig() {
  clear();
  const auto text = BaseDataMananger::Instance().GetConfigByPath("Config/InitProperty");
  if (!text) return;
  const ErrorWatch watch("This Config Is Error : InitProperty");
  Guard("InitProperty", [&] {
    const CSVReader csv(*text);
    // Row 0 is skipped as the heading; column 0 names the property, column 1 has its number.
    for (int row = 1; row < csv.MaxRow(); ++row)
      setValue(ToolBox::GetEnumByValue<EActorProperty>(csv.GetData(row, 0)), csv.GetDataFloat(row, 1));
  });
}

// --- the living state

CharacterProperty::CharacterProperty(Character* owner, CharacterPropertyData data)
    : Owner(owner), m_property(std::move(data)) {}

CharacterProperty::CharacterProperty(Character* owner, int propertyId) : Owner(owner), m_propertyId(propertyId) {
  const MonsterInfo& info = BaseDataMananger::Instance().GetMonsterInfo(propertyId);
  refresh();
  m_property.setValue(EActorProperty::MovingSpeed, info.runSpeed);
  m_property.setValue(EActorProperty::Real_Damage, info.realDamage);
  m_property.setValue(EActorProperty::WalkSpeed, info.walkSpeed);
  m_property.setValue(EActorProperty::CritDamage, info.critDamage);
  m_maxShieldValue = info.shieldValue;
  // One bar is always there and isn't counted: 3 in the table gives 2, and 0 or 1 gives 0.
  m_maxHPNumber = std::max(info.hp_number, 1) - 1;
}

// Without an ID there is no row to read, and the values given at construction stay. Speeds, real
// damage and critical damage aren't read again here.
void CharacterProperty::refresh() {
  if (m_propertyId == 0) return;
  const MonsterInfo& info = BaseDataMananger::Instance().GetMonsterInfo(m_propertyId);
  m_property.setValue(EActorProperty::HP, info.hp);
  m_property.setValue(EActorProperty::Damage, info.damage);
  m_property.setValue(EActorProperty::CritRate, info.critRate);
  m_property.setValue(EActorProperty::Toughness, info.toughness);
}

void CharacterProperty::onUpdate() {
  // The timer runs for everybody, but the answer is true for the heroine alone. It restarts from
  // 0, so time beyond the interval is dropped.
  const auto due = [this](float& timer, float interval) {
    if ((timer += Time::Delta()) < interval) return false;
    timer = 0;
    return MyPlayer::IsMySelf(Owner->ActorParm().ID);
  };
  if (due(m_timer1, HPInterval)) {
    // The dying regain nothing, though the message below is still sent.
    if (!Owner->ActionStateSystem().IsDying()) addCurHP(m_property.getValue(EActorProperty::RateHP));
    static MsgParam part(1);  // keeps its memory
    part[0] = getCurHPPercent();
    MessageManager::Instance().SendMsg("HPChange", part);
  }
  if (due(m_timer2, ManualInterval) && m_canRecoverManual) addCurManual(1);
  if (!m_canRecoverManual && (m_manualBreakTimer += Time::Delta()) >= m_manualBreakMaxTimer) {
    m_manualBreakTimer = 0;
    m_canRecoverManual = true;
  }
}

void CharacterProperty::setCurManual(int v) {
  m_curManual = std::clamp(v, 0, getMaxManual());
  MessageManager::Instance().SendMsg("ManualChange");
}

void CharacterProperty::addCurManual(int v) {
  setCurManual(m_curManual + v);
  if (v >= 0) return;
  m_canRecoverManual = false;
  // Judged by what is left after spending: going from 3 to 1 pauses recovery for 4 s, from 1 to 0
  // for 8 s.
  m_manualBreakMaxTimer = m_curManual > 0 ? ManualBreak : ManualBreakWhenEmpty;
}

float CharacterProperty::getCurHPPercent() const { return getMaxHP() != 0 ? m_curHP / getMaxHP() : 0; }

void CharacterProperty::setCurHP(float v) {
  const float hp = ToolMath::clamp(v, 0.0f, getMaxHP());
  // A drop to zero goes through reduceCurHP, so that it kills. One who has no HP already doesn't
  // die a second time.
  if (hp <= 0 && m_curHP > 0) reduceCurHP(m_curHP);
  m_curHP = hp;
}
void CharacterProperty::setCurHPPercent(float v) {
  if (v >= getCurHPPercent()) StopBleeding();
  setCurHP(getMaxHP() * v);
}
// Sets HP without a death, a message or the upper limit.
void CharacterProperty::setLoadHP(float v) { m_curHP = std::max(v, 0.0f); }

// A negative amount is a loss and can kill. The bar on the main page follows for a BigBOSS.
void CharacterProperty::addCurHP(float v) {
  setCurHP(m_curHP + v);
  const auto* monster = Owner->ParmAs<MonsterParam>();
  if (monster && monster->_grade == EMonsterGrade::BigBOSS) {
    if (auto* page = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) {
      page->SetBossHP(getCurHPPercent());
      page->SetBossHPText(m_curHP, getMaxHP());
    }
  }
  if (v > 0) StopBleeding();
}

void CharacterProperty::StopBleeding() {
  if (BuffSystem* buffs = Owner->Buff()) buffs->removeBuff(buffs->findBuffById(BuffID::MCBleed));
}

// True while the character lives on.
bool CharacterProperty::reduceCurHP(float v) {
  m_curHP -= v;
  if (m_curHP > 0) return true;
  m_curHP = 0;
  // who is in the air dies as it lands
  const bool heroine = MyPlayer::IsMySelf(Owner->ActorParm().ID);
  const bool falls = !Owner->ActionPhysicsEx()->_IsGrounded && !heroine && Owner->ActorParm().AssetID != DiesInTheAir;
  // Written directly; after this ChangeTouchType can't replace it.
  if (falls) Owner->m_CurTouchType = Character::TouchType::Dead;
  using Death = ActionStateFSMSystem::Death;
  Owner->ActionStateSystem().Die(falls ? Death::AfterItsFall : Death::AtOnce);
  return false;
}

void CharacterProperty::addCurHPToMax() {
  addCurHP(getMaxHP());
  m_curHPNumber = m_maxHPNumber;
}

void CharacterProperty::addAllToMax() {
  addCurHPToMax();
  // Unlike the rest, manual starts empty.
  setCurManual(0);
  m_curShieldValue = m_maxShieldValue;
  // HP of one bar: 300 HP with m_maxHPNumber 2 is 100.
  m_maxBloodBoxHP = getMaxHP() / float(m_maxHPNumber + 1);
}

int CharacterProperty::getCurHPNumber() {
  // At full HP the division would count one bar too many, 300 / 100 = 3 instead of 2. Otherwise it
  // gives the full bars behind the current one: 250 gives 2, 99 gives 0. A bar without HP is never
  // divided by.
  const bool full = m_curHP == getMaxHP() || m_maxBloodBoxHP <= 0;
  return m_curHPNumber = full ? m_maxHPNumber : int(m_curHP / m_maxBloodBoxHP);
}

// False just for the blow that breaks the shield; one without a shield gets true.
bool CharacterProperty::reduceCurShieldValue(float v) {
  if (!hasShield()) return true;
  m_curShieldValue -= v;
  if (m_curShieldValue > 0) return true;
  m_curShieldValue = 0;

  // a monster without its shield takes other weapons, runs faster and is made of flesh
  auto* monster = dynamic_cast<Monster*>(Owner.Get());
  auto* parm = Owner->ParmAs<MonsterParam>();
  if (!monster || !parm) return false;
  monster->_suppressMonsterType = parm->_breakType;
  GameGuideMgr::Instance().SendMessage(EGuideMsg::GSSkill_2_End);
  if (AIController* ai = monster->AI()) {
    ai->sendEvent("BreakShield");
    ai->setVariable("HasShield", false);  // the event is lost on one who is stunned
  }
  monster->ChangeAniName();
  parm->_materialType = "Flesh";
  monster->PushByCollider(false);
  // A modifier, so the base speed stays as the table gave it: 2 becomes 5.2 when read.
  m_property.addBuffValue(EActorProperty::MovingSpeed, EBuffPropertyOperator::plus, SpeedWithoutShield);
  return false;
}

void CharacterProperty::resetShieldValue() {
  auto* monster = dynamic_cast<Monster*>(Owner.Get());
  const auto* parm = Owner->ParmAs<MonsterParam>();
  // The parameters still hold the type from before the break, so it can be put back.
  if (monster && parm) monster->_suppressMonsterType = parm->_suppressMonsterType;
  m_curShieldValue = m_maxShieldValue;
}
