#pragma once
#include <vector>

#include "game/progression/pages/runes/widgets/XueyinItem.h"
#include "game/progression/runes/XueYin.h"

class XueYinPage;

/// The entries of all runes, found or not. Those for her body have one entry a kind, which follows its upgrades; those
/// for weapons have one each.
class XueYinListPanel {
 public:
  /// Makes the entries of "prefabBase" and "prefab" below the list, in its "Container/GridBase" and "Container/Grid".
  void InitAllXueYin(const Object& list, XueYinPage& pictures);
  /// With showUpGrade it also marks what can be activated or upgraded. No entry of her body is highlighted afterwards.
  void RefreshXueYin(bool showUpGrade);

  const std::vector<Ref<XueyinItem>>& AllItems() const { return m_AllItems; }

 private:
  XueyinItem& CreateXueYin(const Object& prefab, Object& container);
  void ShowBase(XueyinItem& item, const XueYin* rune, bool showUpGrade) const;
  void ShowNormal(XueyinItem& item, const XueYin& rune, bool showUpGrade) const;
  void Show(XueyinItem& item, const XueYin& rune, bool showUpGrade) const;

  Ref<XueYinPage> m_Pictures;
  std::vector<Ref<XueyinItem>> m_AllItems;  // those of her body first
};
