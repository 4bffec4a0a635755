#pragma once
#include <array>

#include "game/progression/pages/runes/widgets/XueyinItem.h"
#include "game/progression/runes/XueYin.h"
#include "game/ui/widgets/SpriteArrayCash.h"

/// The slots of one weapon on a page: "Base" for her body, which is the same beside every weapon, and "1" to "3".
class WPXueyin {
 public:
  WPXueyin(const Object& container, SpriteArrayCash& iconInfo, SpriteArrayCash& gradeInfo);

  /// Shows what is in them now. No slot is highlighted afterwards.
  void SetItems(WeaponType type);

  Ref<XueyinItem> BaseItem;
  std::array<Ref<XueyinItem>, XueYin::WeaponSlots> NormalItems;

 private:
  void Show(XueyinItem& slot, const XueYin* rune) const;

  Ref<SpriteArrayCash> m_IconInfo, m_GradeInfo;
};
