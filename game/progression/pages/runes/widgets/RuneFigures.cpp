#include "game/progression/pages/runes/widgets/RuneFigures.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"

using namespace RuneLook;

namespace {

std::string Percent(float part) { return Number(part * 100) + "%"; }

float SumOn(WeaponType weapon, EXueYinType kind) {
  float sum = 0;
  for (const XueYin* rune : XueYinMgr::Instance().GetEquipXueYinList(weapon))
    if (rune->Info().type == kind) sum += rune->Info().buffValue;
  return sum;
}

void Strip(Text& figure) { figure.SetText(figure.GetText().substr(0, figure.GetText().find(' '))); }

}

WPInfos::WPInfos(Object& tran)
    : Damege(&tran.Child("Damage_Info").Get<Text>()),
      CritRate(&tran.Child("CritRate_Info").Get<Text>()),
      CritDamage(&tran.Child("CritDamage_Info").Get<Text>()),
      m_Tran(&tran) {}

RuneFigures::RuneFigures(const Object& proData, const Object& infos)
    : m_HPValue(&proData.Child("HP_Info").Get<Text>()),
      m_DefenceValue(&proData.Child("Defence_Info").Get<Text>()),
      m_ToughnessValue(&proData.Child("Toughness_Info").Get<Text>()) {
  for (const char* name : {"DBInfo", "GSInfo", "LBInfo"}) m_WPInfos.emplace_back(infos.Child(name));
}

void RuneFigures::RefreshPropertyData() {
  const CharacterPropertyData& hers = MyPlayer::Instance()->Property()->getProperty();
  m_HPValue->SetText(Percent(hers.getValue(EActorProperty::SockHP)));
  m_DefenceValue->SetText(Number(hers.getValue(EActorProperty::Dot_Damage)));
  m_ToughnessValue->SetText(Percent(hers.getValue(EActorProperty::Hit_Kill)));

  // From her base values, or the weapon in her hand would count for all three.
  const auto base = [&](EActorProperty property) { return hers.Props()[size_t(property)]; };
  for (size_t i = 0; i < m_WPInfos.size(); ++i) {
    const auto& own = WeaponMgr::Instance().WeaponBaseProperty()[i];
    const auto runes = [i](EXueYinType kind) { return SumOn(WeaponType(i), kind); };
    const WPInfos& figures = m_WPInfos[i];
    figures.Damege->SetText(
        Number((own[0].Value + 1) * (runes(EXueYinType::XY_ACTIVE) + base(EActorProperty::Damage))));
    figures.CritRate->SetText(Percent(own[1].Value + runes(EXueYinType::XY_CRIT) + base(EActorProperty::CritRate)));
    figures.CritDamage->SetText(
        Percent(own[2].Value + runes(EXueYinType::XY_CRIT_DAMAGE) + base(EActorProperty::CritDamage)));
  }
}

void RuneFigures::ShowOnly(WeaponType weapon) {
  for (size_t i = 0; i < m_WPInfos.size(); ++i) m_WPInfos[i].m_Tran->SetActive(WeaponType(i) == weapon);
}

// --- the preview

void RuneFigures::ClearAddText() {
  for (const auto& figure : {m_HPValue, m_DefenceValue, m_ToughnessValue}) Strip(*figure);
  for (const WPInfos& weapon : m_WPInfos)
    for (const auto& figure : {weapon.Damege, weapon.CritRate, weapon.CritDamage}) Strip(*figure);
}

void RuneFigures::SetXueYinAddInfo(const XueYin& rune, const XueYin* inSlot, WeaponType weapon) {
  ClearAddText();
  if (inSlot ? inSlot->ID() == rune.ID() : rune.WT() == weapon) return;
  const SXueYinInfo& coming = rune.Info();
  const bool sameKind = inSlot && inSlot->Info().type == coming.type;
  Append(Change::Gain, coming.type, weapon, coming.buffValue - (sameKind ? inSlot->Info().buffValue : 0));

  // where it is taken from
  if (rune.CurState() == XueYin::State::Equiped) {
    if (rune.WT() == WeaponType::AW) return;
    Append(Change::Loss, coming.type, rune.WT(), -coming.buffValue);
  }
  // what it pushes out
  if (inSlot && !sameKind && inSlot->WT() != WeaponType::AW)
    Append(Change::Loss, inSlot->Info().type, inSlot->WT(), -inSlot->Info().buffValue);
}

void RuneFigures::Append(Change change, EXueYinType kind, WeaponType weapon, float amount) {
  Text* figure = FigureOf(kind, weapon);
  if (!figure || amount == 0) return;
  const char* color = amount > 0 ? "green" : "red";
  const std::string sign = change == Change::Gain && amount > 0 ? "+" : "";
  std::string part;
  if (kind == EXueYinType::XY_ACTIVE || kind == EXueYinType::XY_DOT_DAMAGE)
    part = Colored(color, sign + Number(amount));
  else if (kind == EXueYinType::XY_SUCK_HP || change == Change::Loss)
    part = Colored(color, sign + Percent(amount));
  else
    part = Colored(color, sign + Number(amount * 100)) + "%";
  figure->SetText(figure->GetText() + " " + part);
}

Text* RuneFigures::FigureOf(EXueYinType kind, WeaponType weapon) const {
  const WPInfos& figures = m_WPInfos.at(size_t(weapon));
  switch (kind) {
    case EXueYinType::XY_SUCK_HP:
      return m_HPValue.Get();
    case EXueYinType::XY_DOT_DAMAGE:
      return m_DefenceValue.Get();
    case EXueYinType::XY_HIT_KILL:
      return m_ToughnessValue.Get();
    case EXueYinType::XY_ACTIVE:
      return figures.Damege.Get();
    case EXueYinType::XY_CRIT:
      return figures.CritRate.Get();
    case EXueYinType::XY_CRIT_DAMAGE:
      return figures.CritDamage.Get();
    default:
      return nullptr;
  }
}
