#include "game/ui/screen/GivesWay.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/combat/BehindMenu.h"
#include "game/ui/UIManager.h"
#include "game/ui/screen/ScreenRoom.h"
#include "game/ui/screen/Shade.h"
#include "game/ui/screen/Sights.h"

COMPONENT(GivesWay).Before(-1);  // it comes after all others, and sees where they are

namespace {

struct Place {
  WordPlace name;
  Vector2 at, offset;  // the same point of the words and of the canvas, 0 to 1, and how far they are apart
  int rows = 1;
};
constexpr Place Places[] = {
    {WordPlace::Ground, {0.5f, 0}, {0, 20}},       {WordPlace::Captions, {0.5f, 0}, {0, 122}},
    {WordPlace::Sky, {0.5f, 1}, {0, -136}},        {WordPlace::Left, {0, 1}, {36, -206}},
    {WordPlace::Right, {1, 1}, {-36, -176}},       {WordPlace::Above, {0.5f, 0.5f}, {0, 240}},
    {WordPlace::Title, {0.5f, 0.5f}, {0, 455}},    {WordPlace::Gains, {1, 1}, {-32, -250}, 5},
    {WordPlace::GainsLeft, {0, 1}, {36, -206}, 5},
};
/// Beside the titles: below them are the things that it speaks of. There is room for one at a time.
constexpr Place GainInMenu{WordPlace::Gains, {1, 1}, {-32, -164}};

const Place& PlaceOf(WordPlace which) {
  const bool isGain = which == WordPlace::Gains || which == WordPlace::GainsLeft;
  const bool inMenu = isGain && UIManager::Instance().IsShown(UIPage::MenuPage);
  return inMenu ? GainInMenu : *std::ranges::find(Places, which, &Place::name);
}

constexpr Vector2 GoOnSize{280, 76};
constexpr float GoOnGap = 14;  // between it and the card

constexpr float GroundHeight = 230;  // for words between the thumbs
constexpr float OverHeads = 120;     // somebody's bar, and the star that may announce his blow
constexpr float Patience = 0.5f;     // in the way of somebody, before they look for a better place
constexpr Vector2 OutOfSight{0, -5000};
constexpr int NarrowingSteps = 7;  // in search of lines of one length

std::vector<GivesWay*> s_Words;

}

bool GivesWay::Shows() const { return m_Asks ? Self().ActiveInTree() : IsSeen(Self()); }

Vector2 GivesWay::GoOnPlace() const {
  const Object* canvas = UIManager::Instance().AttachPoint();
  return m_Box && canvas ? PartsOf(*m_Box).back().Center() - canvas->Size() / 2.0f : Vector2(0);
}

// --- its place

const std::vector<GivesWay*>& GivesWay::All() { return s_Words; }

void GivesWay::OnEnable() { s_Words.push_back(this); }

void GivesWay::OnDisable() {
  std::erase(s_Words, this);
  m_Box.reset();
}

void GivesWay::OnLate() {
  if (!Shows()) return m_Box.reset();
  const float opacity = OpacityOf(Self());
  const bool isGoing = opacity < std::exchange(m_Opacity, opacity);  // and would only hop
  if (m_Box) m_Box = BoxAt(m_Place, m_Row);
  if (m_Box && !IsFree(*m_Box)) m_Box.reset();
  m_InTheWay = m_Box && !Stays() && !BehindMenu() && CoversWorld(*m_Box) ? m_InTheWay + Time::Delta() : 0;
  if (!isGoing && (!m_Box || m_InTheWay > Patience)) LookForPlace();
  StandAt(m_Box ? m_Box->Center() : OutOfSight);
}

/// Rather than cover somebody it takes a later one; rather than none, it covers him. Where others stand in a column it
/// joins them, or waits for its turn there.
void GivesWay::LookForPlace() {
  m_InTheWay = 0;
  const bool joins = std::ranges::any_of(m_Places, [this](WordPlace place) { return HasColumn(place); });
  for (const WordPlace place : m_Places) {
    if (joins && !HasColumn(place)) continue;
    for (int row = 0; row < PlaceOf(place).rows; ++row) {
      const auto box = BoxAt(place, row);
      if (!box || !IsFree(*box)) continue;
      const bool covers = !joins && CoversWorld(*box);
      if (!covers || !m_Box) {
        m_Box = box;
        m_Place = place;
        m_Row = row;
      }
      if (!covers) return;
      break;  // a column begins at its top
    }
  }
}

/// A title, or what was gained, lets things and signs pass beneath it. It would hop about, or begin anew, at each that
/// she runs by. Nor does a card move in its shade, under the eyes of who reads it.
bool GivesWay::Stays() const {
  return ALessonShades() || m_Places.front() == WordPlace::Title || m_Places.front() == WordPlace::Gains;
}

/// Others of its kind can be read there.
bool GivesWay::HasColumn(WordPlace place) const {
  return PlaceOf(place).rows > 1 && std::ranges::any_of(s_Words, [&](const GivesWay* other) {
           return other != this && other->m_Box && other->m_Place == place && other->m_Places == m_Places;
         });
}

/// None where there is too little room, as between the thumbs.
std::optional<Bounds> GivesWay::BoxAt(WordPlace which, int row) const {
  const Place& place = PlaceOf(which);
  if (row >= place.rows) return {};
  const Vector2 canvas = ScreenRoom::Now().Size();
  const Vector2 size = Card().Size() * (m_Scale > 0 ? m_Scale : Self().Scale().x);
  Vector2 corner = place.at * (canvas - size) + place.offset - Vector2(0, float(row) * size.y);
  if (m_Waits && place.at.y == 1) corner.y -= GoOnSize.y + GoOnGap;
  if (place.at.x == 0.5f) {
    const auto [left, right] = ScreenRoom::Now().BetweenThumbs(corner.y, corner.y + size.y);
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
  const Sight least = m_Box && Stays() ? Sight::Star : Sight::Key;
  return std::ranges::all_of(PartsOf(box), [&](const Bounds& part) {
    const auto takes = [&](const Bounds& taken) { return Overlap(part, taken); };
    return ScreenRoom::Now().IsFree(part) &&
           !Sights::Behind({part.min - ScreenRoom::Distance, part.max + ScreenRoom::Distance}, least) &&
           std::ranges::none_of(s_Words, [&](const GivesWay* other) {
             return other != this && other->m_Box && std::ranges::any_of(other->PartsOf(*other->m_Box), takes);
           });
  });
}

bool GivesWay::CoversWorld(const Bounds& box) const {
  return std::ranges::any_of(PartsOf(box), [](const Bounds& part) {
    return Sights::Behind({part.min - Vector2(0, OverHeads), part.max}, Sight::Thing);
  });
}

void GivesWay::StandAt(Vector2 middle) {
  const Vector2 now = Vector2(Card().ToWorld(Vector3(Card().LocalBounds().Center(), 0))) / Canvas::Scale();
  if (glm::distance(now, middle) > 0.01f) Self().SetAnchoredPosition(Self().AnchoredPosition() + middle - now);
}

// --- its lines

float GivesWay::Room() {
  const auto [left, right] = ScreenRoom().BetweenThumbs(0, GroundHeight);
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
