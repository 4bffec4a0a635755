/*
 * Keeps the items below an object in tree order, with one of them current. Moving picks a
 * neighbour by position, choosing goes by number, name or item, and both shift the highlight from
 * the old item to the new. Collecting rebuilds the list from the tree and leaves the current item
 * alone; BeginAtFirst is what resets it.
 */
#include "game/ui/widgets/selection/HandleSelect.h"

#include "engine/scene/Classes.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(HandleSelect);

namespace {

constexpr float SidewaysCost = 100;  // a way across the direction counts this many times
constexpr float RemoveTime = 0.5f;

}

void HandleSelect::OnWake() {
  RefreshNotChangeCurSelect();
  // There is a current item from waking on, though nothing is highlighted yet.
  if (!m_CurSelect && !m_HandleList.empty()) m_CurSelect = m_HandleList.front();
}

void HandleSelect::OnStart() {
  if (NeedStartRefresh) Reresh();
}

int HandleSelect::IndexOf(const SelectControl* item) const {
  const auto found = std::find(m_HandleList.begin(), m_HandleList.end(), item);
  return found == m_HandleList.end() ? 0 : int(found - m_HandleList.begin());
}

SelectControl* HandleSelect::GetSelectByName(std::string_view name) const {
  for (const auto& item : m_HandleList)
    if (item && item->Self().Name() == name) return item.Get();
  return nullptr;
}

// --- moving

bool HandleSelect::Change(Dirction dirction, bool needActive) {
  if (m_HandleList.size() < 2 || !m_CurSelect) return false;
  SelectControl* target = Nearest(dirction);
  // At either end of the list, any direction with nothing ahead wraps round, not just the one
  // along the list.
  if (!target && Circle && m_CurSelect == m_HandleList.back()) target = m_HandleList.front().Get();
  if (!target && Circle && m_CurSelect == m_HandleList.front()) target = m_HandleList.back().Get();
  if (!target) return false;
  target->SetBackActive(needActive);
  std::exchange(m_CurSelect, target)->SetBackActive(false);
  MoveSharedBoard();
  return true;
}

SelectControl* HandleSelect::Nearest(Dirction dirction) const {
  const int axis = dirction == Dirction::Left || dirction == Dirction::Right ? 0 : 1;
  const float sign = dirction == Dirction::Right || dirction == Dirction::Up ? 1 : -1;
  SelectControl* nearest = nullptr;
  float least = 0;
  for (const auto& item : m_HandleList) {
    if (!item) continue;
    const Vector3 way = item->Self().Position() - m_CurSelect->Self().Position();
    // Toward the right, an item 10 ahead and level costs 10, while one 4 ahead and 1 aside costs
    // 104, so the level one wins.
    const float ahead = sign * way[axis], cost = SidewaysCost * std::abs(way[1 - axis]) + ahead;
    // This leaves out the current item too, whose way is 0. On equal cost the earlier item stays.
    if (ahead <= 0 || (nearest && cost >= least)) continue;
    nearest = item.Get();
    least = cost;
  }
  return nearest;
}

void HandleSelect::MoveSharedBoard() const {
  if (!SharedBoard || !m_CurSelect) return;
  SharedBoard->SetParent(&m_CurSelect->Self(), Object::Keep::World);
  SharedBoard->SetIndex(0);
  for (TweenAnimation* tween : SharedBoard->GetAllBelow<TweenAnimation>()) tween->Play(true);
}

// --- choosing

void HandleSelect::SetControl(bool isTrue, int index) {
  if (isTrue)
    SetActiveByIndex(std::min(index, int(m_HandleList.size()) - 1));
  else if (m_CurSelect)
    m_CurSelect->SetBackActive(false);
  MoveSharedBoard();
}

void HandleSelect::SetActiveByIndex(int index) {
  if (index >= 0 && index < int(m_HandleList.size())) SetActiveBySC(m_HandleList[size_t(index)].Get());
}

void HandleSelect::SetActiveBySC(SelectControl* sc) {
  if (!sc) return;
  // Off before on, so that choosing the current item again leaves it highlighted.
  if (m_CurSelect) m_CurSelect->SetBackActive(false);
  m_CurSelect = sc;
  sc->SetBackActive(true);
}

void HandleSelect::Check() {
  if (!m_CurSelect || !m_CurSelect->Hide) return;
  m_CurSelect->SetBackActive(false);
  SetFirstActive();
}

// --- when the items change

/// By the objects' own flags, so that a list knows its items while it wakes and while its panel is hidden.
void HandleSelect::Collect(const Object& object) {
  if (auto* item = object.TryGet<SelectControl>()) m_HandleList.push_back(item);
  for (const Object* child : object.Children())
    if (child->Active()) Collect(*child);
}

void HandleSelect::DropHidden() {
  std::erase_if(m_HandleList, [](const Ref<SelectControl>& item) { return !item || item->Hide; });
}

void HandleSelect::BeginAtFirst() {
  if (m_CurSelect) m_CurSelect->SetBackActive(false);
  if (m_HandleList.empty()) return;
  m_CurSelect = m_HandleList.front();
  // Without ActiveStart this takes the highlight off the first item, which is current all the
  // same.
  SetControl(ActiveStart, 0);
}

void HandleSelect::RefreshNotChangeCurSelect() {
  m_HandleList.clear();
  Collect(Self());
}

void HandleSelect::CheckChild() {
  RefreshNotChangeCurSelect();
  DropHidden();
}

void HandleSelect::Reresh() {
  CheckChild();
  BeginAtFirst();
}

void HandleSelect::RefreshNotChange() {
  BeginAtFirst();
  DropHidden();
}

void HandleSelect::AddChildAtIndex(int index, SelectControl* child) {
  // Numbers out of range go to the nearer end. The next collecting reads the tree again, so the
  // child must stand below this object to stay.
  m_HandleList.insert(m_HandleList.begin() + std::clamp(index, 0, int(m_HandleList.size())), child);
}

void HandleSelect::RemoveIndex(int index, bool fade) {
  // A copy, because the entry is erased next. A number out of range throws here.
  const Ref<SelectControl> item = m_HandleList.at(size_t(index));
  m_HandleList.erase(m_HandleList.begin() + index);
  // The follower now has this number. Removing number 2 of 3 gives min(2, 1) = 1, the one before.
  if (item == m_CurSelect) SetActiveByIndex(std::min(index, int(m_HandleList.size()) - 1));
  // While it fades it is still in the tree; this lets CheckChild drop it.
  item->Hide = true;
  Object* object = &item->Self();
  if (!fade || !object->ActiveInTree()) return object->Destroy();
  FadeEvent(*this, false, object, RemoveTime, {});
  object->DestroyAfter(RemoveTime);  // also when a comic hides it meanwhile, which ends the fade
}
