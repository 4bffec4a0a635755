/*
 * Writes the figures that runes change and previews what a move of one rune would do to them.
 * ForEach pairs each text with its kind and owner, and RefreshPropertyData, ClearAddText and
 * SetXueYinAddInfo all run through it. ValueOf computes a figure with an extra amount, which is 0
 * for the present and the change for a preview. The visible rows depend on m_Weapon and on whether
 * a preview borrows the place of her own figures.
 */
#include "game/progression/pages/runes/widgets/RuneFigures.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"

using namespace RuneLook;

namespace {

/// What a rune adds to a figure by being worn where it is; 0 for none.
float Worn(const XueYin* rune, EXueYinType kind, WeaponType weapon) {
  // A null rune, one not worn, one worn elsewhere and one of another kind all add nothing.
  const bool counts =
      rune && rune->CurState() == XueYin::State::Equiped && rune->WT() == weapon && rune->Info().type == kind;
  return counts ? rune->Info().buffValue : 0;
}

/// With this much more from runes. A weapon's figures are told from her base values, or the weapon in her hand would
/// count for all three.
float ValueOf(EXueYinType kind, WeaponType weapon, float more) {
  const CharacterPropertyData& hers = MyPlayer::Instance()->Property()->getProperty();
  // Worn runes aren't added for AW, so here the extra amount is only the change to her current
  // value.
  if (weapon == WeaponType::AW)
    return more + hers.getValue(kind == EXueYinType::XY_SUCK_HP      ? EActorProperty::SockHP
                                : kind == EXueYinType::XY_DOT_DAMAGE ? EActorProperty::Dot_Damage
                                                                     : EActorProperty::Hit_Kill);
  // A preview's change joins the sum of the worn runes: with 0.1 worn and a change of -0.1,
  // nothing is left.
  for (const XueYin* rune : XueYinMgr::Instance().GetEquipXueYinList(weapon)) more += Worn(rune, kind, weapon);
  const auto& own = WeaponMgr::Instance().WeaponBaseProperty()[size_t(weapon)];
  const auto base = [&](EActorProperty property) { return hers.Props()[size_t(property)]; };
  // Her damage and the runes' are both scaled by the weapon: 0.2 of its own, 10 from runes and a
  // base of 100 give 1.2 * 110 = 132. The two critical figures are plain sums.
  if (kind == EXueYinType::XY_ACTIVE) return (own[0].Value + 1) * (more + base(EActorProperty::Damage));
  if (kind == EXueYinType::XY_CRIT) return own[1].Value + more + base(EActorProperty::CritRate);
  return own[2].Value + more + base(EActorProperty::CritDamage);
}

std::string Written(EXueYinType kind, float value) {
  // These two kinds are plain amounts; the others are fractions, so 0.155 becomes "15.5%".
  const bool isPart = kind != EXueYinType::XY_ACTIVE && kind != EXueYinType::XY_DOT_DAMAGE;
  return isPart ? Number(value * 100) + "%" : Number(value);
}

}

// The place is copied now because ShowInsteadOfHers moves the row and later has to put it back.
WPInfos::WPInfos(Object& tran)
    : Damege(&tran.Child("Damage_Info").Get<Text>()),
      CritRate(&tran.Child("CritRate_Info").Get<Text>()),
      CritDamage(&tran.Child("CritDamage_Info").Get<Text>()),
      m_Tran(&tran),
      m_Place(*tran.Rect()) {}

RuneFigures::RuneFigures(const Object& proData, const Object& infos)
    : m_HPValue(&proData.Child("HP_Info").Get<Text>()),
      m_DefenceValue(&proData.Child("Defence_Info").Get<Text>()),
      m_ToughnessValue(&proData.Child("Toughness_Info").Get<Text>()) {
  // The position in this list is cast to WeaponType elsewhere, so the names must keep the order of
  // that enum.
  for (const char* name : {"DBInfo", "GSInfo", "LBInfo"}) m_WPInfos.emplace_back(infos.Child(name));
}

template <class F>
void RuneFigures::ForEach(F call) const {
  using enum EXueYinType;
  call(*m_HPValue, XY_SUCK_HP, WeaponType::AW);
  call(*m_DefenceValue, XY_DOT_DAMAGE, WeaponType::AW);
  call(*m_ToughnessValue, XY_HIT_KILL, WeaponType::AW);
  for (size_t i = 0; i < m_WPInfos.size(); ++i) {
    call(*m_WPInfos[i].Damege, XY_ACTIVE, WeaponType(i));
    call(*m_WPInfos[i].CritRate, XY_CRIT, WeaponType(i));
    call(*m_WPInfos[i].CritDamage, XY_CRIT_DAMAGE, WeaponType(i));
  }
}

void RuneFigures::RefreshPropertyData() {
  // Setting the whole text also drops a preview, hence the call below that brings her own figures
  // back.
  ForEach([](Text& text, EXueYinType kind, WeaponType whose) { text.SetText(Written(kind, ValueOf(kind, whose, 0))); });
  ShowInsteadOfHers(WeaponType::AW);
}

void RuneFigures::ShowOnly(WeaponType weapon) {
  m_Weapon = weapon;
  ShowInsteadOfHers(WeaponType::AW);
}

/// None for AW, and for the weapon that can be seen anyway.
void RuneFigures::ShowInsteadOfHers(WeaponType weapon) {
  Object& hers = *m_HPValue->Self().Parent();
  hers.SetActive(weapon == WeaponType::AW || weapon == m_Weapon);
  for (size_t i = 0; i < m_WPInfos.size(); ++i) {
    const WPInfos& row = m_WPInfos[i];
    // If m_Weapon is DualBlade and another weapon is passed, her figures give way to that weapon's
    // row, the DualBlade row stays and the third is hidden. Rows that don't step in return to
    // their own place.
    const bool instead = WeaponType(i) == weapon && !hers.Active();
    row.m_Tran->SetActive(instead || WeaponType(i) == m_Weapon);
    row.m_Tran->SetRect(instead ? *hers.Rect() : row.m_Place);
  }
}

// --- the preview

void RuneFigures::ClearAddText() {
  // Cuts at the first space, so "12% → 15%" becomes "12%"; a text without a space stays whole.
  ForEach(
      [](Text& text, EXueYinType, WeaponType) { text.SetText(text.GetText().substr(0, text.GetText().find(' '))); });
  ShowInsteadOfHers(WeaponType::AW);
}

// Old previews are cleared first, or they would pile up behind the figure. A rune already in the
// slot changes nothing, so it gets no preview.
void RuneFigures::SetXueYinAddInfo(const XueYin& rune, const XueYin* inSlot, WeaponType weapon) {
  ClearAddText();
  if (&rune == inSlot) return;
  const WeaponType target = rune.Info().IsBase() ? WeaponType::AW : weapon;
  ForEach([&](Text& text, EXueYinType kind, WeaponType whose) {
    const float gain = whose == target && kind == rune.Info().type ? rune.Info().buffValue : 0;
    // Moving a rune of 0.1 to another weapon, onto one of 0.06 of the same kind, gives 0.1 - 0.06
    // = 0.04 there, in green, and -0.1 on the weapon it leaves, in red. Between two slots of one
    // weapon its gain and loss cancel out.
    const float change = gain - Worn(&rune, kind, whose) - Worn(inSlot, kind, whose);
    if (change == 0) return;
    const std::string then = Written(kind, ValueOf(kind, whose, change));
    text.SetText(text.GetText() + " → " + Colored(change > 0 ? "green" : "red", then));
  });
  // The loss falls on the weapon that the rune leaves, whose row may be hidden, so that row is
  // brought into view.
  if (rune.CurState() == XueYin::State::Equiped) ShowInsteadOfHers(rune.WT());
}
