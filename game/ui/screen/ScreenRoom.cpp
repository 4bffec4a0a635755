/*
 * Measures which parts of the canvas are taken and answers where other things still fit. Look
 * collects the boxes of fixed page parts and touch controls, and Now shares one such collection
 * among all callers in a frame. IsFree, Ceiling and BetweenThumbs work on these boxes, but IsFree
 * reads speech bubbles and names afresh at each call. All boxes are in canvas units.
 */
#include "game/ui/screen/ScreenRoom.h"

#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Joystick.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/touch/TouchKey.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/UIManager.h"
#include "game/ui/hud/NameKey.h"

namespace {

/// A part of a page that stays where it is. Speech and signs hang below those at the top; in front of the black bars
/// of a scene they can be read.
struct FixedPart {
  UIPage page;
  const char* path;
  bool isAtTheTop = false;
};
constexpr FixedPart FixedParts[] = {{UIPage::BeginPage, "ChooseLevel/joinGameButton"},
                                    {UIPage::BeginPage, "LoadGame/Grid"},
                                    {UIPage::Dialog, "top"},
                                    {UIPage::Dialog, "buttom"},
                                    {UIPage::CaptionPage, "top", true},
                                    {UIPage::CaptionPage, "buttom/buttomIcon"},
                                    {UIPage::MainPage, "Container/PlayerInfo", true},
                                    {UIPage::MainPage, "Container/bossInfo", true},
                                    {UIPage::MainPage, "Incense"},
                                    {UIPage::MainPage, "QuestScene/top"},
                                    {UIPage::MainPage, "QuestScene/buttom"},
                                    {UIPage::MainPage, "FilePrompt"},
                                    {UIPage::MainPage, "Skip"},
                                    {UIPage::SkillUIGuidePage, "SkillUI/up"},
                                    {UIPage::XueYinGuidePage, "Menu/up"}};

}

Bounds OnCanvas(const Object& widget) {
  // The corners are sorted again after the transform, since a mirrored widget swaps its lower and
  // upper ends.
  const Bounds own = widget.LocalBounds();
  const Vector2 a(widget.ToWorld(Vector3(own.min, 0))), b(widget.ToWorld(Vector3(own.max, 0)));
  return {glm::min(a, b) / Canvas::Scale(), glm::max(a, b) / Canvas::Scale()};
}

float OpacityOf(const Object& widget) {
  // Starting at 0 keeps the product 0 for a widget that is off; a group of 0.5 within another of
  // 0.5 gives 0.25.
  float opacity = widget.ActiveInTree() ? 1 : 0;
  for (const Object* object = &widget; object; object = object->Parent())
    if (const auto* group = object->TryGet<CanvasGroup>()) opacity *= group->Alpha();
  return opacity;
}

// Boxes exactly the distance apart don't overlap: with 8, one that ends at 100 leaves a neighbour
// from 108 on free.
bool Overlap(const Bounds& a, const Bounds& b, float distance) {
  return a.min.x < b.max.x + distance && b.min.x < a.max.x + distance && a.min.y < b.max.y + distance &&
         b.min.y < a.max.y + distance;
}

const ScreenRoom& ScreenRoom::Now() {
  static ScreenRoom room;
  static int64_t frame = Time::Frame();
  // The first call has already looked while constructing the room, so this looks again only once
  // the frame number has changed.
  if (std::exchange(frame, Time::Frame()) != Time::Frame()) room.Look();
  return room;
}

// Clears the lists first, so that a return halfway leaves no boxes of an earlier look.
void ScreenRoom::Look() {
  for (auto* all : {&m_Fixed, &m_Controls, &m_AtTheTop}) all->clear();
  auto& pages = UIManager::Instance();
  const Object* canvas = pages.AttachPoint();
  m_Size = canvas ? canvas->Size() : Canvas::Reference;

  for (const auto& [id, path, isAtTheTop] : FixedParts) {
    const auto* page = pages.IsShown(id) ? pages.GetUIPage<UIPageBase>(id) : nullptr;
    const Object* part = page ? page->Self().TryChild(path) : nullptr;
    if (!part || !IsSeen(*part)) continue;
    const Bounds box = OnCanvas(*part);
    if (!Overlap(box, {{0, 0}, m_Size})) continue;  // as a boss's bar waits for the next one
    m_Fixed.push_back(box);
    if (isAtTheTop) m_AtTheTop.push_back(box);
  }

  const auto* controls = pages.GetUIPage<UIPageBase>(UIPage::MobileInputView);
  // With another device in hand the controls take no room, and the list at the top holds fixed
  // parts alone.
  if (!controls || CheckKeyboardInput::Instance().InHand() != CheckKeyboardInput::Hand::Touch) return;
  for (const TouchKey* button : controls->Self().GetAllBelow<TouchKey>())
    if (button->Self().Parent()->Name() != "Spots") m_Controls.push_back(OnCanvas(button->Self()));
  for (const Joystick* stick : controls->Self().GetAllBelow<Joystick>())
    if (stick->Visible()) m_Controls.push_back(OnCanvas(stick->Self().Child("Background")));
  // A control counts as at the top if its lower edge is above the middle of the canvas.
  std::ranges::copy_if(m_Controls, std::back_inserter(m_AtTheTop),
                       [&](const Bounds& control) { return control.min.y > m_Size.y / 2; });
}

/// Speech and names go with somebody, and have moved since the frame began.
bool ScreenRoom::IsFree(const Bounds& box) const {
  const auto covers = [&](const Bounds& kept) { return Overlap(box, kept, Distance); };
  if (std::ranges::any_of(m_Fixed, covers) || std::ranges::any_of(m_Controls, covers)) return false;
  for (const auto& [speaker, bubble] : ScriptMgr::Instance().m_DialogPaoList)
    if (bubble && bubble->IsOnScreen() && covers(OnCanvas(bubble->Self().Child("buttomIcon")))) return false;
  const Object* canvas = UIManager::Instance().AttachPoint();
  return !canvas || std::ranges::none_of(canvas->Children(), [&](const Object* child) {
    return child->TryGet<NameKey>() && covers(OnCanvas(child->Child("back")));
  });
}

// The lowest limit among the boxes wins; without any near, it is the canvas top less the distance.
float ScreenRoom::Ceiling(float left, float right, float glide) const {
  float ceiling = m_Size.y - Distance;
  for (const Bounds& box : m_AtTheTop) {
    const float apart = std::max({box.min.x - right, left - box.max.x, 0.0f});
    if (apart > glide) continue;
    // The pull of a box fades with the gap beside it. On a canvas 1080 high, a box with its lower
    // edge at 980 gives 972 right beneath it, and 1026 at half the glide. A glide of 0 must not be
    // divided by.
    const float share = glide > 0 ? 1 - apart / glide : 1;
    ceiling = std::min(ceiling, m_Size.y - share * (m_Size.y - box.min.y + Distance));
  }
  return ceiling;
}

// Without controls at this height the gap is the canvas less the distance at both ends. A control
// belongs to the side that its centre is on: one on the left that ends at 300 moves the left end
// to 308. Wide controls can make the right end smaller than the left, so callers must compare the
// width.
std::pair<float, float> ScreenRoom::BetweenThumbs(float from, float to) const {
  std::pair<float, float> gap(Distance, m_Size.x - Distance);
  for (const Bounds& control : m_Controls) {
    if (control.min.y > to || control.max.y < from) continue;
    if (control.Center().x < m_Size.x / 2)
      gap.first = std::max(gap.first, control.max.x + Distance);
    else
      gap.second = std::min(gap.second, control.min.x - Distance);
  }
  return gap;
}
