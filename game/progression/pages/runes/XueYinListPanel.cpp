#include "game/progression/pages/runes/XueYinListPanel.h"

#include "game/progression/pages/runes/XueYinPage.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/tables/BaseDataMananger.h"

using namespace RuneLook;

namespace {

using State = XueYin::State;

constexpr EXueYinType BaseKinds[] = {EXueYinType::XY_SUCK_HP, EXueYinType::XY_DOT_DAMAGE, EXueYinType::XY_HIT_KILL};

std::string GreyIf(bool grey, const std::string& key) { return grey ? Colored("normal", Words(key)) : Words(key); }

}

std::string XueYinListPanel::GetStateString(State state) {
  return state == State::NotGet ? "" : Words(XueYin::StateKey(state));
}

void XueYinListPanel::InitAllXueYin(const Object& list, XueYinPage& pictures) {
  m_Pictures = &pictures;
  for (size_t i = 0; i < std::size(BaseKinds); ++i)
    CreateXueYin(list.Child("prefabBase"), list.Child("Container/GridBase"));
  for (const SXueYinInfo& info : BaseDataMananger::Instance().GetXueYinNormalData())
    CreateXueYin(list.Child("prefab"), list.Child("Container/Grid")).ID = info.templateId;
}

XueyinItem& XueYinListPanel::CreateXueYin(const Object& prefab, Object& container) {
  Object& copy = *prefab.Clone(&container);
  copy.SetActive(true);
  return *m_AllItems.emplace_back(&XueyinItem::AddTo(copy));
}

void XueYinListPanel::RefreshXueYin(bool showUpGrade) {
  const auto& runes = XueYinMgr::Instance();
  for (size_t i = 0; i < m_AllItems.size(); ++i) {
    XueyinItem& item = *m_AllItems[i];
    if (i < std::size(BaseKinds))
      ShowBase(item, runes.GetXueYinByType(BaseKinds[i]), showUpGrade);
    else if (const XueYin* rune = runes.GetXueYin(item.ID))
      ShowNormal(item, *rune, showUpGrade);
  }
}

void XueYinListPanel::ShowBase(XueyinItem& item, const XueYin* rune, bool showUpGrade) const {
  item.Self().SetActive(rune != nullptr);
  item.SetAllActive(rune && rune->CurState() != State::NotGet);
  item.ID = rune ? rune->ID() : 0;
  if (!rune) return;

  const SItemInfo row = RowOf(rune->ID());
  ShowIconAndMark(item, *rune, row);
  ShowPicture(*item.GradeIcon, m_Pictures->GetBloodGradeTex(), ToText(row.color));
  item.Name->SetText(GreyIf(IsActivated(*rune), row.name));
  item.Effect->SetText(GreyIf(IsActivated(*rune), row.effectStr));

  const XueYin* next = showUpGrade ? UpgradeOf(*rune) : nullptr;
  item.NextGrade->Self().SetActive(next != nullptr);
  item.NextEffect->Self().SetActive(next != nullptr);
  if (next) item.NextEffect->SetText(Colored("normal", Words(RowOf(next->ID()).effectStr)));

  const bool ready = (next ? next : rune)->CanActive();
  const State state = next ? (ready ? State::CanUpgrade : State::Actived) : ready ? State::CanActive : rune->CurState();
  item.Grade->SetText(Colored(ready ? "green" : "normal", GetStateString(state)));
  item.IsUpGrade->SetActive(showUpGrade && ready);
}

void XueYinListPanel::ShowNormal(XueyinItem& item, const XueYin& rune, bool showUpGrade) const {
  const SItemInfo row = RowOf(rune.ID());
  const bool found = rune.CurState() != State::NotGet, ready = showUpGrade && rune.CanActive();
  ShowIconAndMark(item, rune, row);
  item.Name->SetText(GreyIf(found, row.name));
  item.Effect->SetText(GreyIf(found, row.effectStr));
  item.State->SetText(ready ? Colored("green", GetStateString(State::CanActive)) : "");
  item.IsUpGrade->SetActive(ready);
  item.SControl->Hide = !found;
}

void XueYinListPanel::ShowIconAndMark(XueyinItem& item, const XueYin& rune, const SItemInfo& row) const {
  item.Icon->Self().SetActive(true);
  ShowPicture(*item.Icon, m_Pictures->GetBloodStainTex(), IconOf(rune, row));
  item.IsEquip->SetActive(rune.CurState() == State::Equiped);
}
