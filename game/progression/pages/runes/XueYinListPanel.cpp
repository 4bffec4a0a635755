/*
 * Builds one list entry per rune, then rewrites the entries from the runes' present states.
 * InitAllXueYin has to run first: it keeps the page that supplies the pictures, and it lays down
 * the order that RefreshXueYin reads back by index. A refresh sends each entry to ShowBase or
 * ShowNormal, and both leave the common part to Show.
 */
#include "game/progression/pages/runes/XueYinListPanel.h"

#include "game/progression/pages/runes/XueYinPage.h"
#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/tables/BaseDataMananger.h"

using namespace RuneLook;

namespace {

using State = XueYin::State;

// Entry i of the list belongs to BaseKinds[i], so the order here is also the order on screen.
constexpr EXueYinType BaseKinds[] = {EXueYinType::XY_SUCK_HP, EXueYinType::XY_DOT_DAMAGE, EXueYinType::XY_HIT_KILL};

}

// Call it once: entries are appended, and those of a second call would lie beyond the indexes
// where base kinds are looked for.
void XueYinListPanel::InitAllXueYin(const Object& list, XueYinPage& pictures) {
  m_Pictures = &pictures;
  for (size_t i = 0; i < std::size(BaseKinds); ++i)
    CreateXueYin(list.Child("prefabBase"), list.Child("Container/GridBase"));
  // These IDs stay as set here, while a base entry gets its ID anew in ShowBase.
  for (const SXueYinInfo& info : BaseDataMananger::Instance().GetXueYinNormalData())
    CreateXueYin(list.Child("prefab"), list.Child("Container/Grid")).ID = info.templateId;
}

XueyinItem& XueYinListPanel::CreateXueYin(const Object& prefab, Object& container) {
  Object& copy = *prefab.Clone(&container);
  copy.SetActive(true);
  return *m_AllItems.emplace_back(&XueyinItem::AddTo(copy));
}

// With three base kinds, entries 0 to 2 go to ShowBase and entry 3 is the first normal one. A
// normal entry whose ID finds no rune is left as it was.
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

// Without a rune of this kind the entry is hidden and its ID is 0, and the return keeps the null
// from being dereferenced below.
void XueYinListPanel::ShowBase(XueyinItem& item, const XueYin* rune, bool showUpGrade) const {
  item.Self().SetActive(rune != nullptr);
  item.SetAllActive(rune && rune->CurState() != State::NotGet);
  item.ID = rune ? rune->ID() : 0;
  if (!rune) return;
  Show(item, *rune, showUpGrade);
  ShowPicture(*item.GradeIcon, m_Pictures->GetBloodGradeTex(), ToText(RowOf(rune->ID()).color));
}

void XueYinListPanel::ShowNormal(XueyinItem& item, const XueYin& rune, bool showUpGrade) const {
  Show(item, rune, showUpGrade);
  item.SControl->Hide = rune.CurState() == State::NotGet;
}

void XueYinListPanel::Show(XueyinItem& item, const XueYin& rune, bool showUpGrade) const {
  const SItemInfo row = RowOf(rune.ID());
  const bool found = rune.CurState() != State::NotGet;
  // Null unless the rune is activated and has a further grade. The mark then asks that next grade
  // whether it can be activated, and otherwise the rune itself.
  const XueYin* next = UpgradeOf(rune);
  item.Icon->Self().SetActive(true);
  ShowPicture(*item.Icon, m_Pictures->GetBloodStainTex(), IconOf(rune, row));
  item.Name->SetText(found ? Colored("normal", Words(row.name)) : Words(row.name));
  item.IsEquip->SetActive(rune.CurState() == State::Equiped);
  item.IsUpGrade->SetActive(showUpGrade && (next ? next : &rune)->CanActive());
}
