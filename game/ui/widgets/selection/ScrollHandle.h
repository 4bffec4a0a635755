#pragma once
#include "engine/ui/controls/ScrollView.h"

/// Turns the pages of a grid of items, so that a list's current item can be seen. It stands beside a scroll view with a
/// bar, whose content is its child "Grid". The view should be as high as a whole number of rows.
class ScrollHandle : public Component {
 public:
  /// After the items have changed: counts the pages, and shows the first.
  void Reresh();
  /// Turns one page toward the item of this number, unless it can be seen.
  void ChenckPosition(int index);

  int Pages() const { return m_Pages; }
  int CurPage() const { return m_CurPage; }

  void OnStart() override { newReresh(); }

  int Row = 1;  // items side by side
  int Col = 1;  // rows of a page

 private:
  void newReresh();
  void RereshScrollSize();
  void RereshScrollBar();

  Ref<Scrollbar> m_VScrollbar;
  Ref<Object> m_Grid;
  Vector2 ScrollSize{0, 0};
  int m_CurPage = 0;
  int m_Pages = 1;
};

/// The same for one long text.
class TextScrollHandle : public Component {
 public:
  /// After the text has changed: shows its top.
  void Reresh();
  /// One page up or down.
  void ChenckPosition(bool isUp);

  void OnStart() override { newReresh(); }

  bool IsCanOperate = true;  // there is more than can be seen at once

 private:
  void newReresh();
  void RereshScrollBar();

  Ref<Scrollbar> m_VScrollbar;
};

/// A scroll view that only its bar, the wheel and code can move.
class UIScrollRectSelf : public ScrollView {
 public:
  void OnDragBegin(const Pointer&) override {}
  void OnDrag(const Pointer&) override {}
  void OnDragEnd(const Pointer&) override {}
};
