/*
 * Holds a rune object for each table id, found or not, and keeps the modifiers on the heroine in
 * step with what is worn. CreateXueYin puts runes into the dictionary, and TakeOff clears place,
 * modifier and body pointer together. Weapon runes get their modifier from ChangeWeapon or
 * UseXueYinByWeapon, the body rune as soon as it is worn. Load reads the package and the current
 * weapon, so both have to be in place before it.
 */
#include "game/progression/runes/XueYinMgr.h"

#include "game/actors/heroine/WeaponMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/tables/BaseDataMananger.h"

SINGLETON(XueYinMgr);

namespace {

using State = XueYin::State;

constexpr std::pair<EItemColor, EStatisticsType> ActivationStatistics[] = {
    {EItemColor::green, EStatisticsType::conbine_green},
    {EItemColor::blue, EStatisticsType::conbine_blue},
    {EItemColor::purple, EStatisticsType::conbine_purple},
    {EItemColor::razortail, EStatisticsType::conbine_razortail}};

struct CostOfTier {
  EItemColor color{};
  int souls = 0;
  void Fields(auto& f) {
    f("Color", color);
    f("UseSoul", souls);
  }
};

/// Says so in the log when the table lacks it.
bool IsKnown(int id) {
  // An unknown id yields a row whose templateId is 0, so id 0 would pass as known without the
  // first test.
  const bool known = id != 0 && BaseDataMananger::Instance().GetXueYinInfo(id).templateId == id;
  if (!known) Log::Error("there is no rune {}", id);
  return known;
}

bool IsWeaponSlot(int pos, WeaponType weapon) {
  return pos >= 1 && pos <= XueYin::WeaponSlots && weapon != WeaponType::AW;
}

}

bool XueYinMgr::Init() {
  mCrystalMgr.emplace();
  // Init also runs from ResetMgr, and tiers that the table leaves out must not keep an old price.
  CombineCost = {};
  if (const auto text = BaseDataMananger::Instance().GetConfigByPath("Config/Item/XueYinUseSoul"))
    Guard("XueYinUseSoul", [&] {
      CSVReader::EachRecord<CostOfTier>(*text, [&](const auto& row) { CombineCost.at(size_t(row.color)) = row.souls; });
    });
  CreateFirstRunes();
  return true;
}

void XueYinMgr::CreateFirstRunes() {
  const auto& tables = BaseDataMananger::Instance();
  // Each rune of the table exists from the start, so GetXueYin can return one that she hasn't
  // found; its state tells.
  for (const int id : tables.GetAllXueYinID()) CreateXueYin(id, State::NotGet, XueYin::NoSlot, WeaponType::AW);
  for (const int id : tables.PrimaryXueYin()) {
    IsKnown(id);  // she gets it either way, though one without a row does nothing
    CreateXueYin(id, State::NotActive, XueYin::NoSlot, WeaponType::AW);
  }
}

/// In place of the rune of this id; but one that she hasn't found replaces none.
XueYin* XueYinMgr::CreateXueYin(int templateId, State state, int pos, WeaponType wt) {
  const XueYin fresh(templateId, state, pos, wt);
  XueYin* old = GetXueYin(templateId);
  if (!old) return (m_AllXueYinDic[templateId] = std::make_unique<XueYin>(fresh)).get();
  if (state == State::NotGet) return nullptr;
  // The modifier has to go before the copy, which sets m_BuffId to 0 and would leave it on her for
  // good. The object keeps its address, so pointers to it stay valid.
  TakeOff(*old);
  *old = fresh;
  return old;
}

// --- looking for them

XueYin* XueYinMgr::GetXueYin(int id) const {
  const auto* rune = m_AllXueYinDic.Find(id);
  return rune ? rune->get() : nullptr;
}

XueYin* XueYinMgr::GetXueYinByType(EXueYinType type) const {
  XueYin* best = nullptr;
  // A worn rune ranks like an activated one, and the colour counts only from there. A worn rune of
  // colour value 1 loses to an activated one of value 2, while two found but unactivated ones tie
  // and the earlier stays.
  const auto rank = [](const XueYin& rune) {
    const State state = std::min(rune.CurState(), State::Actived);
    return std::pair(state, state == State::Actived ? rune.Info().color : EItemColor());
  };
  for (const auto& [id, rune] : m_AllXueYinDic)
    if (rune->Info().type == type && (!best || rank(*rune) > rank(*best))) best = rune.get();
  return best;
}

XueYin* XueYinMgr::GetPosXueYin(EXueYinType type, int pos) const {
  for (const auto& [id, rune] : m_AllXueYinDic)
    if (rune->Info().type == type && rune->Info().pos == pos) return rune.get();
  return nullptr;
}

XueYin* XueYinMgr::GetEquipXueYin(WeaponType type, int pos) const {
  for (const auto& [id, rune] : m_AllXueYinDic)
    if (rune->WT() == type && rune->EquipPos() == pos) return rune.get();
  return nullptr;
}

std::vector<XueYin*> XueYinMgr::GetEquipXueYinList(WeaponType type) const {
  std::vector<XueYin*> runes;
  // Runes in no slot and the one on her body carry AW too; without this,
  // RemoveXueYinByWeaponType(AW) would take hold of all of them.
  if (type == WeaponType::AW) return runes;
  for (const auto& [id, rune] : m_AllXueYinDic)
    if (rune->WT() == type) runes.push_back(rune.get());
  return runes;
}

// --- gaining

XueYin* XueYinMgr::AddXueYin(int id) {
  XueYin* rune = GetXueYin(id);
  if (rune && rune->CurState() != State::NotGet) return rune;
  return IsKnown(id) ? CreateXueYin(id, State::NotActive, XueYin::NoSlot, WeaponType::AW) : nullptr;
}

bool XueYinMgr::ActiveXueYin(XueYin* xueyin) {
  if (!xueyin || !(xueyin->CanActive() || xueyin->CanUpGrade())) return false;
  xueyin->SetXueYinActive(xueyin->Info().useSoul);
  for (const auto& [color, statistic] : ActivationStatistics)
    if (color == xueyin->Info().color) StatisticMgr::Instance().SendMsg(statistic);
  return true;
}

// --- wearing

bool XueYinMgr::EquipXueYinByPos(int pos, XueYin* xy, WeaponType type) {
  if (!xy || xy->CurState() == State::Equiped || !IsWeaponSlot(pos, type) || !xy->Fits(pos)) return false;
  if (XueYin* before = GetEquipXueYin(type, pos)) TakeOff(*before);
  xy->SetEquip(true, pos, type);
  return true;
}

bool XueYinMgr::EquipBaseXueYin(XueYin* xy) {
  if (xy && !xy->Fits(XueYin::BodySlot)) return false;
  // TakeOff clears m_BodyEquipXueyin, so it has to come before the new value is set. The same rune
  // may be passed again: it is taken off and put back on.
  if (m_BodyEquipXueyin) TakeOff(*m_BodyEquipXueyin);
  m_BodyEquipXueyin = xy;
  if (xy) {
    xy->SetEquip(true, XueYin::BodySlot, WeaponType::AW);
    xy->AddBuffValue();
  }
  return true;
}

void XueYinMgr::RemoveXueYinByXueYin(XueYin* xy) {
  if (XueYin* rune = xy ? GetXueYin(xy->ID()) : nullptr) TakeOff(*rune);
}

void XueYinMgr::RemoveXueYinByWeaponType(WeaponType type) {
  for (XueYin* rune : GetEquipXueYinList(type)) TakeOff(*rune);
}

void XueYinMgr::RemoveXueYinByPos(int pos, WeaponType type) {
  for (XueYin* rune : GetEquipXueYinList(type))
    if (rune->EquipPos() == pos) TakeOff(*rune);
}

void XueYinMgr::TakeOff(XueYin& rune) {
  rune.SetEquip(false, XueYin::NoSlot, WeaponType::AW);
  rune.RemoveBuff();
  if (&rune == m_BodyEquipXueyin) m_BodyEquipXueyin = nullptr;
}

// --- working

void XueYinMgr::ChangeWeapon(WeaponType type) {
  // Must run while m_CurWeapon still names the old weapon. Passing the same weapon again also
  // makes newly slotted runes start to work.
  RemoveXueYinBuff(m_CurWeapon);
  m_CurWeapon = type;
  UseXueYinByWeapon(type);
}

void XueYinMgr::UseXueYinByWeapon(WeaponType type) {
  for (XueYin* rune : GetEquipXueYinList(type)) rune->AddBuffValue();
}

void XueYinMgr::RemoveXueYinBuff(WeaponType type) {
  for (XueYin* rune : GetEquipXueYinList(type)) rune->RemoveBuff();
}

// --- games

void XueYinMgr::DropAll() {
  // Destroying a rune doesn't take its modifier off the heroine, so this happens first.
  for (const auto& [id, rune] : m_AllXueYinDic) TakeOff(*rune);
  m_AllXueYinDic.Clear();
}

void XueYinMgr::ResetMgr() {
  // Init alone would keep runes she has found, since CreateXueYin never replaces a rune with one
  // in NotGet.
  DropAll();
  Init();
}

void XueYinMgr::Save() {
  std::vector<XueYinSaveInfo> save;
  for (const auto& [id, rune] : m_AllXueYinDic) save.push_back({id, rune->CurState(), rune->EquipPos(), rune->WT()});
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::XueYin);
}

/// Of a rune that the slot says nothing about, her package tells whether she has found it.
void XueYinMgr::Load() {
  DropAll();
  CreateFirstRunes();
  // The package goes first and the save second, so that a saved state overrides the plain
  // NotActive given here.
  for (const BaseItem* item : PackageMgr::Instance().GetItemByType(EItemType::xueYin))
    if (item->Number() > 0) AddXueYin(item->Info().id);
  if (const auto save = GameSaveMgr::Instance().LoadModule<std::vector<XueYinSaveInfo>>(GameSaveMgr::EModule::XueYin))
    for (const auto& saved : *save)
      if (IsKnown(saved.Id)) Restore(saved);
  // Restoring puts no modifiers of weapon runes on her, so this comes last.
  ChangeWeapon(WeaponMgr::Instance().CurWeapon());
}

/// One that sits where it does nothing comes back activated, and in no slot.
void XueYinMgr::Restore(const XueYinSaveInfo& saved) {
  if (saved.State == State::NotGet) return;
  // The two states that are only shown fall back to a stored one: CanActive to NotActive,
  // CanUpgrade to Actived. Equiped also becomes Actived, because EquipXueYinByPos refuses a worn
  // rune and sets the state itself.
  const State state = saved.State >= State::Actived ? State::Actived : State::NotActive;
  XueYin* rune = CreateXueYin(saved.Id, state, XueYin::NoSlot, WeaponType::AW);
  if (saved.State != State::Equiped) return;
  if (saved.EquipPos == XueYin::BodySlot)
    EquipBaseXueYin(rune);
  else if (IsWeaponSlot(saved.EquipPos, saved.WeaponTP))
    EquipXueYinByPos(saved.EquipPos, rune, saved.WeaponTP);
  else
    Log::Error("the rune {} can't sit in slot {} of {}", saved.Id, saved.EquipPos, ToText(saved.WeaponTP));
}
