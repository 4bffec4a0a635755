#include "game/ui/screen/GivesWay.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Joystick.h"
#include "engine/window/Window.h"
#include "game/combat/BehindMenu.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/touch/TouchKey.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/UIManager.h"
#include "game/ui/hud/NameKey.h"
#include "game/ui/prompts/KeyPrompt.h"

COMPONENT(GivesWay).Before(-1);  // it comes after all others, and sees where they are

namespace {

struct Place {
  Vector2 at, offset;  // the same point of the words and of the canvas, 0 to 1, and how far they are apart
  int rows = 1;
};
constexpr Place Places[] = {{{0.5f, 0}, {0, 20}},     {{0.5f, 0}, {0, 122}},   {{0.5f, 1}, {0, -136}},
                            {{0, 1}, {36, -206}},     {{1, 1}, {-36, -176}},   {{0.5f, 0.5f}, {0, 240}},
                            {{0.5f, 0.5f}, {0, 455}}, {{1, 1}, {-32, -250}, 4}};

constexpr Place GainInMenu{{1, 1}, {-32, -164}};  // beside the titles: below them are the things that it speaks of

const Place& PlaceOf(WordPlace which) {
  const bool inMenu = which == WordPlace::Gains && UIManager::Instance().IsShown(UIPage::MenuPage);
  return inMenu ? GainInMenu : Places[size_t(which)];
}

constexpr Vector2 GoOnSize{280, 76};
constexpr float GoOnGap = 14;  // between it and the card

constexpr float Distance = 8;        // that words keep from all else
constexpr float GroundHeight = 230;  // of the canvas, for words between the thumbs
constexpr float OverHeads = 1.2f;    // of the world: somebody's bar, and the star that announces his blow
constexpr float Patience = 0.5f;     // in the way of somebody, before they look for a better place
constexpr float BossBar = 125;       // from the upper edge, while there is one
constexpr float Smallest = 0.05f;    // of the world: a star that isn't there has no size
constexpr Vector2 OutOfSight{0, -5000};
constexpr int NarrowingSteps = 7;  // in search of lines of one length

constexpr char BossInfo[] = "Container/bossInfo";

/// What shows of these pages stays where it is.
constexpr std::pair<UIPage, const char*> Fixed[] = {{UIPage::BeginPage, "ChooseLevel/joinGameButton"},
                                                    {UIPage::BeginPage, "LoadGame/Grid"},
                                                    {UIPage::Dialog, "top"},
                                                    {UIPage::Dialog, "buttom"},
                                                    {UIPage::CaptionPage, "top"},
                                                    {UIPage::CaptionPage, "buttom/buttomIcon"},
                                                    {UIPage::MainPage, "Container/PlayerInfo"},
                                                    {UIPage::MainPage, BossInfo},
                                                    {UIPage::MainPage, "Incense"},
                                                    {UIPage::MainPage, "QuestScene/top"},
                                                    {UIPage::MainPage, "QuestScene/buttom"},
                                                    {UIPage::MainPage, "FilePrompt"},
                                                    {UIPage::MainPage, "Skip"},
                                                    {UIPage::SkillUIGuidePage, "SkillUI/up"},
                                                    {UIPage::XueYinGuidePage, "Menu/up"}};

/// Beside a picture of the world that tells the way.
class Signpost : public Component {
 public:
  static inline std::vector<const Renderer*> s_Pictures;

  void OnEnable() override { s_Pictures.push_back(&Self().Get<Renderer>()); }
  void OnDisable() override { std::erase(s_Pictures, &Self().Get<Renderer>()); }
};
COMPONENT(Signpost);

bool Overlap(const Bounds& a, const Bounds& b, float distance) {
  return a.min.x < b.max.x + distance && b.min.x < a.max.x + distance && a.min.y < b.max.y + distance &&
         b.min.y < a.max.y + distance;
}

bool IsSeen(const Object& widget) {
  if (!widget.ActiveInTree()) return false;
  for (const Object* object = &widget; object; object = object->Parent())
    if (const auto* group = object->TryGet<CanvasGroup>(); group && group->Alpha() == 0) return false;
  return true;
}

/// On the canvas, from its lower left corner.
Bounds BoxOf(const Object& widget) {
  const Bounds own = widget.LocalBounds();
  const Vector2 a(widget.ToWorld(Vector3(own.min, 0))), b(widget.ToWorld(Vector3(own.max, 0)));
  return {glm::min(a, b) / Canvas::Scale(), glm::max(a, b) / Canvas::Scale()};
}

/// All that stays where it is.
class Screen {
 public:
  /// As it is when everything has moved. All words of a frame look together.
  static const Screen& Now() {
    static Screen screen;
    return screen.OfThisFrame();
  }
  /// For speech and signs, which take their places before that.
  static const Screen& Before() {
    static Screen screen;
    return screen.OfThisFrame();
  }

  void Look();

  Vector2 Size() const { return m_Size; }
  bool IsFree(const Bounds& box, bool mayCoverSigns) const {
    const auto covers = [&](const Bounds& kept) { return Overlap(box, kept, Distance); };
    return std::ranges::none_of(m_Kept, covers) && (mayCoverSigns || std::ranges::none_of(m_Signs, covers));
  }
  bool CoversStar(const Bounds& box) const {
    return std::ranges::any_of(m_Stars, [&](const Bounds& star) { return Overlap(box, star, 0); });
  }
  bool CoversStarInTheWorld(const Bounds& world) const {
    const Camera* camera = Camera::Main();
    return camera && CoversStar(OnCanvas(*camera, world));
  }
  float OverSigns(Bounds box) const {
    const float height = box.Size().y;
    for (const Bounds& sign : m_Signs)
      if (Overlap(box, sign, 0)) box = {{box.min.x, sign.max.y}, {box.max.x, sign.max.y + height}};
    return box.min.y;
  }
  float Ceiling(float left, float right) const {
    float ceiling = m_Size.y - (left < GivesWay::HerPanel.x ? GivesWay::HerPanel.y : m_Top);
    for (const Bounds& control : m_Controls)
      if (control.min.y > m_Size.y / 2 && control.min.x < right && control.max.x > left)
        ceiling = std::min(ceiling, control.min.y);
    return ceiling;
  }
  /// Between the thumbs of who plays with fingers, at this height.
  std::pair<float, float> Gap(float from, float to) const {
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
  /// Somebody stands there, or something that she can read, use or run into.
  bool CoversWorld(const Bounds& box) const {
    const Camera* camera = Camera::Main();
    if (!camera || !UIManager::Instance().IsShown(UIPage::MainPage)) return false;
    const unsigned whatMatters = Layers::Mask({"Player", "Monster", "InteractiveEvent", "InteractiveFloor"});
    const Vector2 low = camera->PixelsToWorld(box.min * Canvas::Scale()) - Vector2(0, OverHeads);
    const Vector2 high = camera->PixelsToWorld(box.max * Canvas::Scale());
    return std::ranges::any_of(Signpost::s_Pictures,
                               [&](const Renderer* sign) {
                                 return Overlap({low + Vector2(0, OverHeads), high}, sign->WorldBounds(), 0);
                               }) ||
           !Physics::Box(0.5f * (low + high), high - low, whatMatters).empty();
  }

 private:
  const Screen& OfThisFrame() {
    if (std::exchange(m_Frame, Time::Frame()) != Time::Frame()) Look();
    return *this;
  }
  Bounds OnCanvas(const Camera& camera, const Bounds& world) const {
    return {camera.WorldToView(Vector3(world.min, 0)) * m_Size, camera.WorldToView(Vector3(world.max, 0)) * m_Size};
  }
  void LookAtWorld() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const auto keep = [&](std::vector<Bounds>& all, const Bounds& world) {
      if (std::min(world.Size().x, world.Size().y) >= Smallest) all.push_back(OnCanvas(*camera, world));
    };
    for (const auto& enemy : EnemyMgr::Instance().Enemies())
      if (const auto* star = enemy.monster ? enemy.monster->Self().TryGetBelow<SkeletonSlot>() : nullptr)
        keep(m_Stars, star->WorldBounds());
    m_Kept.insert(m_Kept.end(), m_Stars.begin(), m_Stars.end());
    for (const KeyPrompt* key : KeyPrompt::InTheWorld()) {
      const Object* sign = key->Self().Parent();
      for (const Renderer* picture : (sign ? *sign : key->Self()).GetAllBelow<Renderer>())
        keep(m_Signs, picture->WorldBounds());
    }
  }

  int64_t m_Frame = -1;
  Vector2 m_Size{0, 0};
  float m_Top = Distance;  // what is kept free of speech, from the upper edge
  std::vector<Bounds> m_Kept, m_Controls, m_Stars;
  std::vector<Bounds> m_Signs;  // keys in the world
};

void Screen::Look() {
  for (auto* all : {&m_Kept, &m_Controls, &m_Stars, &m_Signs}) all->clear();
  const Object* canvas = UIManager::Instance().AttachPoint();
  m_Size = canvas ? canvas->Size() : Canvas::Reference;
  m_Top = Distance;
  const auto& pages = UIManager::Instance();
  for (const auto& [id, part] : Fixed) {
    const auto* page = pages.IsShown(id) ? pages.GetUIPage<UIPageBase>(id) : nullptr;
    const Object* widget = page ? page->Self().TryChild(part) : nullptr;
    if (!widget || !IsSeen(*widget)) continue;
    m_Kept.push_back(BoxOf(*widget));
    if (std::string_view(part) == BossInfo) m_Top = BossBar;
  }
  for (const auto& [speaker, bubble] : ScriptMgr::Instance().m_DialogPaoList)
    if (bubble && bubble->IsOnScreen()) m_Kept.push_back(BoxOf(bubble->Self().Child("buttomIcon")));
  if (canvas)
    for (const Object* child : canvas->Children())
      if (child->TryGet<NameKey>()) m_Kept.push_back(BoxOf(child->Child("back")));
  const auto* controls = pages.GetUIPage<UIPageBase>(UIPage::MobileInputView);
  if (controls && CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch) {
    for (const TouchKey* button : controls->Self().GetAllBelow<TouchKey>())
      if (button->Self().Parent()->Name() != "Spots") m_Controls.push_back(BoxOf(button->Self()));
    for (const Joystick* stick : controls->Self().GetAllBelow<Joystick>())
      if (stick->Visible()) m_Controls.push_back(BoxOf(stick->Self().Child("Background")));
  }
  m_Kept.insert(m_Kept.end(), m_Controls.begin(), m_Controls.end());
  LookAtWorld();
}

std::vector<GivesWay*> s_Words;

}

bool GivesWay::Shows() const { return m_Asks ? Self().ActiveInTree() : IsSeen(Self()); }

Vector2 GivesWay::GoOnPlace() const {
  const Object* canvas = UIManager::Instance().AttachPoint();
  return m_Box && canvas ? PartsOf(*m_Box).back().Center() - canvas->Size() / 2.0f : Vector2(0);
}

// --- its place

bool GivesWay::CoversStar(const Object& widget) { return Screen::Before().CoversStar(BoxOf(widget)); }
bool GivesWay::CoversStar(const Bounds& world) { return Screen::Before().CoversStarInTheWorld(world); }
float GivesWay::OverSigns(const Bounds& box) { return Screen::Before().OverSigns(box); }
float GivesWay::Ceiling(float left, float right) { return Screen::Before().Ceiling(left, right); }

const std::vector<GivesWay*>& GivesWay::All() { return s_Words; }

void GivesWay::OnEnable() { s_Words.push_back(this); }

void GivesWay::OnDisable() {
  std::erase(s_Words, this);
  m_Box.reset();
}

void GivesWay::OnLate() {
  if (!Shows()) return m_Box.reset();
  if (m_Box) m_Box = BoxAt(m_Place, m_Row);
  if (m_Box && !IsFree(*m_Box)) m_Box.reset();
  m_InTheWay = m_Box && !Stays() && !BehindMenu() && CoversWorld(*m_Box) ? m_InTheWay + Time::Delta() : 0;
  if (!m_Box || m_InTheWay > Patience) LookForPlace();
  StandAt(m_Box ? m_Box->Center() : OutOfSight);
}

/// Rather than cover somebody it takes a later one; rather than none, it covers him. What stands in a column waits for
/// its turn there, as long as others have one.
void GivesWay::LookForPlace() {
  m_InTheWay = 0;
  for (const WordPlace place : m_Places) {
    for (int row = 0; row < PlaceOf(place).rows; ++row) {
      const auto box = BoxAt(place, row);
      if (!box || !IsFree(*box)) continue;
      const bool covers = CoversWorld(*box);
      if (covers && m_Box) continue;
      m_Box = box;
      m_Place = place;
      m_Row = row;
      if (!covers) return;
    }
    if (place == WordPlace::Gains && HasCompany()) return m_Box.reset();
  }
}

/// A title, or what was gained, lets things and signs pass beneath it. It would hop about, or begin anew, at each that
/// she runs by.
bool GivesWay::Stays() const { return m_Place == WordPlace::Title || m_Place == WordPlace::Gains; }

/// Others of its kind can be read.
bool GivesWay::HasCompany() const {
  return std::ranges::any_of(
      s_Words, [&](const GivesWay* other) { return other != this && other->m_Box && other->m_Places == m_Places; });
}

/// None where there is too little room, as between the thumbs.
std::optional<Bounds> GivesWay::BoxAt(WordPlace which, int row) const {
  const Place& place = PlaceOf(which);
  if (row >= place.rows) return {};
  const Vector2 canvas = Screen::Now().Size();
  const Vector2 size = Card().Size() * (m_Scale > 0 ? m_Scale : Self().Scale().x);
  Vector2 corner = place.at * (canvas - size) + place.offset - Vector2(0, float(row) * size.y);
  if (m_Waits && place.at.y == 1) corner.y -= GoOnSize.y + GoOnGap;
  if (place.at.x == 0.5f) {
    const auto [left, right] = Screen::Now().Gap(corner.y, corner.y + size.y);
    if (right - left < size.x) return {};
    corner.x = std::clamp(corner.x, left, right - size.x);
  }
  return Bounds{corner, corner + size};
}

/// The card, and what asks the player to go on.
std::vector<Bounds> GivesWay::PartsOf(const Bounds& box) const {
  if (!m_Waits) return {box};
  const Vector2 corner(box.Center().x - GoOnSize.x / 2, box.max.y + GoOnGap);
  return {box, {corner, corner + GoOnSize}};
}

bool GivesWay::IsFree(const Bounds& box) const {
  return std::ranges::all_of(PartsOf(box), [&](const Bounds& part) {
    return Screen::Now().IsFree(part, m_Box && Stays()) && std::ranges::none_of(s_Words, [&](const GivesWay* other) {
             return other != this && other->m_Box &&
                    std::ranges::any_of(other->PartsOf(*other->m_Box),
                                        [&](const Bounds& taken) { return Overlap(part, taken, 0); });
           });
  });
}

bool GivesWay::CoversWorld(const Bounds& box) const {
  return std::ranges::any_of(PartsOf(box), [](const Bounds& part) { return Screen::Now().CoversWorld(part); });
}

void GivesWay::StandAt(Vector2 middle) {
  const Vector2 now = Vector2(Card().ToWorld(Vector3(Card().LocalBounds().Center(), 0))) / Canvas::Scale();
  if (glm::distance(now, middle) > 0.01f) Self().SetAnchoredPosition(Self().AnchoredPosition() + middle - now);
}

// --- its lines

float GivesWay::Room() {
  Screen screen;
  screen.Look();
  const auto [left, right] = screen.Gap(0, GroundHeight);
  return right - left;
}

void GivesWay::Wrap(Text& text, float most, float least) {
  const auto heightAt = [&](float width) {
    text.Self().SetSize({width, 0});
    return text.PreferredSize().y;
  };
  const float whole = text.PreferredSize().x;
  float width = whole > most ? most : std::max(whole, least), tooNarrow = least;
  const float height = heightAt(width);
  for (int step = 0; step < NarrowingSteps && whole > most; ++step) {
    const float middle = (tooNarrow + width) / 2;
    (heightAt(middle) > height ? tooNarrow : width) = middle;
  }
  text.Self().SetSize({width, height});
}
