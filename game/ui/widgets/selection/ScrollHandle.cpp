/*
 * Scrolls a grid or a text by pages by setting the value of the view's bar, where 1 is the top.
 * Both reset the bar at once and look at it again after a short delay, when the layout has
 * settled. The grid counts its pages from cell and view sizes; the text relies on the bar's size.
 */
#include "game/ui/widgets/selection/ScrollHandle.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Image.h"

COMPONENT(ScrollHandle);
COMPONENT(TextScrollHandle);
COMPONENT(UIScrollRectSelf);

namespace {

constexpr float SettleTime = 0.1f;  // of the layout
constexpr float AllSeen = 0.99f;    // a handle of this size leaves nothing to scroll

void ShowBar(const Scrollbar& bar, bool shown) {
  for (Image* image : bar.Self().GetAllBelow<Image>(Object::Inactive::Included)) image->SetEnabled(shown);
}

}

// --- a grid

void ScrollHandle::Reresh() {
  newReresh();
  Delay(SettleTime, &ScrollHandle::RereshScrollBar);
}

void ScrollHandle::newReresh() {
  m_VScrollbar = Self().Get<ScrollView>().Bar();
  RereshScrollSize();
  ShowBar(*m_VScrollbar, m_Pages > 1);
  const float height = float(m_Pages) * ScrollSize.y;
  m_Grid->SetSize({m_Grid->Size().x, height});
  m_Grid->SetLocalPosition({m_Grid->LocalPosition().x, -height, 0});  // the view pulls it back to its top
  m_CurPage = 0;
  m_VScrollbar->SetValue(1);
}

void ScrollHandle::RereshScrollSize() {
  m_Grid = &Self().Child("Grid");
  const Grid& grid = m_Grid->Get<Grid>();
  ScrollSize = Self().Size();
  // A view 320 wide with cells of 100 and a spacing of 10 gives 2.9, so 2 in a row.
  const Vector2 cells = ScrollSize / (grid.CellSize() + grid.Spacing());
  Row = grid.CellSize().x > 0 ? std::max(int(cells.x), 1) : 1;  // a cell without a width is stretched over the row
  Col = std::max(int(cells.y), 1);
  // Rounded up: 13 items at 6 a page make (13 + 5) / 6 = 3 pages.
  if (const int items = int(m_Grid->Children().size())) m_Pages = (items + Row * Col - 1) / (Row * Col);
  RereshScrollBar();
}

void ScrollHandle::RereshScrollBar() { m_VScrollbar->SetSize(1.0f / float(m_Pages)); }

/// The view follows its bar.
void ScrollHandle::ChenckPosition(int index) {
  const int page = index / Row / Col;
  if (page == m_CurPage) return;
  // One page a call, however far the item is.
  m_CurPage += page > m_CurPage ? 1 : -1;
  // Of 3 pages, the middle one is at 0.5. The lower bound avoids dividing by zero with one page.
  m_VScrollbar->SetValue(1 - float(m_CurPage) / float(std::max(m_Pages - 1, 1)));
}

// --- a text

void TextScrollHandle::Reresh() {
  newReresh();
  Delay(SettleTime, &TextScrollHandle::RereshScrollBar);
}

void TextScrollHandle::newReresh() {
  m_VScrollbar = Self().Get<ScrollView>().Bar();
  m_VScrollbar->SetValue(1);
}

void TextScrollHandle::RereshScrollBar() {
  IsCanOperate = m_VScrollbar->Size() <= AllSeen;
  ShowBar(*m_VScrollbar, IsCanOperate);
}

void TextScrollHandle::ChenckPosition(bool isUp) {
  // A bar of size 0.25 moves by 0.25; above half, the step is the whole way.
  const float size = m_VScrollbar->Size(), step = size > 0.5f ? 1 : size;
  m_VScrollbar->SetValue(m_VScrollbar->Value() + (isUp ? step : -step));
}
