/*
 * Binds the child objects of a page entry to one component, which then leads from a selected entry
 * back to its rune through the stored ID.
 */
#include "game/progression/pages/runes/widgets/XueyinItem.h"

#include "engine/scene/Classes.h"
#include "game/core/Util.h"
#include "game/progression/runes/XueYinMgr.h"

COMPONENT(XueyinItem);

namespace {

// For children that only some entries have: null without such a child, but a child that exists is
// expected to carry a T.
template <class T>
T* Optional(const Object& entry, std::string_view name) {
  const Object* child = entry.TryChild(name);
  return child ? &child->Get<T>() : nullptr;
}

}

XueyinItem& XueyinItem::AddTo(Object& entry) {
  XueyinItem& item = *entry.Add<XueyinItem>();
  item.Icon = &entry.Child("icon").Get<Image>();
  item.Choose = &entry.Child("choose");
  item.IsEquip = &entry.Child("isEquip");
  item.SControl = &entry.Get<SelectControl>();
  item.Name = &entry.Child("name").Get<Text>();
  item.GradeIcon = Optional<Image>(entry, "gradeIcon");
  item.IsUpGrade = entry.TryChild("isUpgrade");
  item.SControl->SetBackActive(false);
  return item;
}

XueYin* XueyinItem::RuneOf(const SelectControl* entry) {
  return entry ? XueYinMgr::Instance().GetXueYin(entry->Self().Get<XueyinItem>().ID) : nullptr;
}

void XueyinItem::SetAllActive(bool active) {
  // GradeIcon may be null, so the parts are tested before they are switched.
  for (const Graphic* part : std::initializer_list<const Graphic*>{Icon.Get(), Name.Get(), GradeIcon.Get()})
    if (part) part->Self().SetActive(active);
  ToolBox::SetActiveSafe(IsUpGrade.Get(), active);
  Choose->SetActive(false);
  IsEquip->SetActive(false);
  SControl->Hide = !active;
}
