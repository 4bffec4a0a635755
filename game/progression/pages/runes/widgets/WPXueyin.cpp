/*
 * Fills four slot widgets, one for her body and three for a weapon, with the runes that XueYinMgr
 * reports as worn.
 */
#include "game/progression/pages/runes/widgets/WPXueyin.h"

#include "game/progression/pages/runes/widgets/RuneLook.h"
#include "game/progression/runes/XueYinMgr.h"

using namespace RuneLook;

WPXueyin::WPXueyin(const Object& container, SpriteArrayCash& iconInfo, SpriteArrayCash& gradeInfo)
    : BaseItem(&XueyinItem::AddTo(container.Child("Base"))), m_IconInfo(&iconInfo), m_GradeInfo(&gradeInfo) {
  // Index i stands for slot i + 1, both in the child's name and in SetItems, so NormalItems[0] is
  // the child "1" and weapon slot 1.
  for (size_t i = 0; i < NormalItems.size(); ++i) NormalItems[i] = &XueyinItem::AddTo(container.Child(ToText(i + 1)));
}

void WPXueyin::SetItems(WeaponType type) {
  const auto& runes = XueYinMgr::Instance();
  Show(*BaseItem, runes.BodyEquipXueyin());
  for (size_t i = 0; i < NormalItems.size(); ++i) Show(*NormalItems[i], runes.GetEquipXueYin(type, int(i) + 1));
}

void WPXueyin::Show(XueyinItem& slot, const XueYin* rune) const {
  // SetAllActive(false) also sets Hide, so it has to run before the line that clears Hide again.
  slot.SetAllActive(rune != nullptr);
  slot.SControl->Hide = false;  // an empty slot can be chosen too
  slot.ID = rune ? rune->ID() : 0;
  slot.Self().Child("Socket").SetActive(!rune);
  if (!rune) return;
  const SItemInfo row = RowOf(rune->ID());
  ShowPicture(*slot.Icon, *m_IconInfo, IsActivated(*rune) ? row.iconActive : row.iconNoHave);
  if (slot.GradeIcon) ShowPicture(*slot.GradeIcon, *m_GradeInfo, ToText(row.color));
  slot.Name->SetText(Words(row.name));
}
