#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/selection/SelectControl.h"

class XueYin;

/// The widgets of one rune on a page: an entry of a list, or a slot.
class XueyinItem : public Component {
 public:
  /// Adds one to the entry, with those widgets that it has.
  static XueyinItem& AddTo(Object& entry);
  /// The rune that an entry shows; none for an empty slot, and for no entry.
  static XueYin* RuneOf(const SelectControl* entry);

  /// Shows or hides all that tells of the rune, and keeps a hidden one out of its list. Its two marks go either way.
  void SetAllActive(bool active);

  int ID = 0;  // 0: it shows no rune

  // Every entry has these,
  Ref<Image> Icon;
  Ref<Object> Choose, IsEquip;
  Ref<SelectControl> SControl;
  Ref<Text> Name;
  // and some have these.
  Ref<Image> GradeIcon;
  Ref<Object> IsUpGrade;
};
