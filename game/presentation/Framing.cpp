#include "game/presentation/Framing.h"

#include "engine/base/Scratch.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"

namespace {

constexpr Vector2 UsualView{19.2f, 10.8f};                                  // that places are made for
constexpr float MostScale = 1.25f, WidenSpeed = 0.5f, NarrowSpeed = 0.15f;  // a second
constexpr float MostScaleForHeight = 1.55f;  // for archers on a wall, who are seldom far away
constexpr float ScaleForDanger = 1.5f;
constexpr float AtHerBack = 6;                     // from there he is upon her before the view has widened
constexpr float BesideHim = 0.9f, OverHim = 1.2f;  // room for what he wields, and for his bar
constexpr float BesideABoss = 1.8f;
constexpr float HerRoom = 3.6f;                // to the side of the picture
constexpr float HudHeight = 170;               // of the canvas
constexpr float ThumbsHeight = 430;            // of the canvas; the touch buttons end there
constexpr float LongestJump = 1.5f;            // in seconds; after that she climbs or hangs
constexpr float RoomOverHer = 3.4f;            // from her feet, for the view follows a jump a little later
constexpr float MostDip = 3.3f, DipSpeed = 2;  // for a road that leads down; a second
constexpr float RoadStep = 1.2f, StepUp = 1.5f;

bool IsBoss(const Monster& who) { return who.Param()._grade >= EMonsterGrade::SmallBOSS; }

/// Who fights is in the picture with all that tells of him.
Bounds FigureOf(const Character& who, float beside) {
  const Vector2 feet(who.Postion());
  const auto* box = who.ActionPhysicsEx()->Figure();
  const Vector2 size = box ? box->Size() : Vector2(1, 2);
  const float half = size.x / 2 + beside;
  return {{feet.x - half, feet.y}, {feet.x + half, feet.y + size.y + OverHim}};
}

/// Of a picture that shows all of this, by its width and by its height, while a part of its height is covered. Every
/// screen shows the same width, and its own height.
Vector2 ScalesFor(const Bounds& seen, float covered) {
  const Vector2 screen = Window::Size(), share = seen.Size() / (UsualView * Vector2(1, 1 - covered));
  const float height = screen.x * screen.y > 0 ? UsualView.x / UsualView.y / (screen.x / screen.y) : 1;
  return {share.x, share.y + 1 - height};
}

/// She has to see what he does.
bool IsDanger(const Monster& foe, float distance) {
  return IsBoss(foe) || foe.CurActionState() == EActionState::attack || distance < AtHerBack;
}

/// In a picture of all this she still stands well inside.
bool LeavesHerRoom(const Bounds& all, float her) {
  return std::max(all.max.x - her, her - all.min.x) <= std::max(all.Size().x, UsualView.x) - HerRoom;
}

float Held(float wanted, float low, float high) {
  return low > high ? (low + high) / 2 : std::clamp(wanted, low, high);
}

}

void Framing::Update(float scale, bool follows) {
  const MyPlayer* she = MyPlayer::Instance();
  MeetFoes();
  m_InFight = she && she->IsReady() && EnemyMgr::Instance().isInFight() && !m_Foes.empty();
  if (she && she->IsReady()) Stand(*she);
  if (m_InFight) Gather(*she);

  const Vector2 scales = ScalesFor(m_Fight, std::max(m_Thumbs, m_Hud));
  const float needed = m_InFight && follows ? std::max(std::max(scales.x, scales.y) - scale, 0.0f) : 0;
  m_Wider = std::clamp(needed, m_Wider - NarrowSpeed * Time::Delta(), m_Wider + WidenSpeed * Time::Delta());
}

/// The view follows her over floors, and not up and down with each jump.
void Framing::Stand(const MyPlayer& she) {
  const Vector2 screen = Window::Size();
  const bool fingers = CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch;
  m_Hud = fingers ? 0 : HudHeight * Canvas::ScaleOn(screen) / screen.y;  // or too little would be left between them
  m_Thumbs = fingers ? ThumbsHeight * Canvas::ScaleOn(screen) / screen.y : 0;

  const float feet = she.Postion().y;
  m_InTheAir = she.ActionPhysicsEx()->_IsGrounded ? 0 : m_InTheAir + Time::Delta();
  if (feet < m_Floor || m_InTheAir == 0 || m_InTheAir > LongestJump) m_Floor = feet;
  m_Head = feet + RoomOverHer;
  const float dip = fingers && !she.IsLock() ? RoadBelow(she.Postion().x) : 0;
  m_Dip = std::clamp(dip, m_Dip - DipSpeed * Time::Delta(), m_Dip + DipSpeed * Time::Delta());
}

/// How far the road in sight leads down from her floor, as somebody would walk it to either side.
float Framing::RoadBelow(float from) const {
  const unsigned floors = Layers::Mask({"Floor", "Step"});
  float lowest = m_Floor;
  for (const float side : {-RoadStep, RoadStep}) {
    float height = m_Floor;
    for (float way = side; std::abs(way) < UsualView.x / 2; way += side) {
      const Vector2 above(from + way, height + StepUp);
      if (const RayHit floor = Physics::Ray(above, {0, -1}, above.y - m_Floor + MostDip, floors))
        height = floor.point.y;
      lowest = std::min(lowest, height);
    }
  }
  return m_Floor - lowest;
}

/// Who falls takes no more part in the fight, but his end is seen.
void Framing::MeetFoes() {
  std::erase_if(m_Foes, [](const Ref<Monster>& foe) {
    return !foe || !foe->Self().ActiveInTree() || !foe->IsReady() || foe->CurActionState() != EActionState::dead;
  });
  for (const auto& enemy : EnemyMgr::Instance().Enemies())
    if (enemy.monster && enemy.monster->IsReady() && std::ranges::find(m_Foes, enemy.monster) == m_Foes.end())
      m_Foes.push_back(enemy.monster);
}

/// The dangerous ones first, then the nearest, so that those who are too far away are left out. While she has to do
/// with one, no other who only comes near draws the view from her.
void Framing::Gather(const MyPlayer& she) {
  struct Seen {
    bool harmless;
    float distance;
    Bounds box;
  };
  Scratch<Seen> foes;
  for (const auto& foe : m_Foes) {
    const float distance = std::abs(foe->Postion().x - she.Postion().x);
    foes->push_back({!IsDanger(*foe, distance), distance, FigureOf(*foe, IsBoss(*foe) ? BesideABoss : BesideHim)});
  }
  std::ranges::sort(foes, {}, [](const Seen& foe) { return std::pair(foe.harmless, foe.distance); });

  m_Fight = FigureOf(she, BesideHim);
  for (const Seen& foe : foes) {
    const Bounds both{glm::min(m_Fight.min, foe.box.min), glm::max(m_Fight.max, foe.box.max)};
    const Vector2 scales = ScalesFor(both, std::max(m_Thumbs, m_Hud));
    const bool fits = scales.x <= (foe.harmless ? MostScale : ScaleForDanger) && scales.y <= MostScaleForHeight;
    const bool distracts = foe.harmless && &foe != &foes->front() && !LeavesHerRoom(both, she.Postion().x);
    if (fits && !distracts) m_Fight = both;
  }
}

Vector2 Framing::AboveThumbs(Vector2 wanted, Vector2 reach) const {
  if (m_Thumbs == 0 || m_Floor <= wanted.y - reach.y) return wanted;
  return {wanted.x, std::max(std::min(wanted.y, m_Floor - m_Dip + ReachBelow(reach)), m_Head - reach.y)};
}

Vector2 Framing::Middle(Vector2 wanted, Vector2 reach) const {
  wanted = AboveThumbs(wanted, reach);
  if (!m_InFight) return wanted;
  return {Held(wanted.x, m_Fight.max.x - reach.x, m_Fight.min.x + reach.x),
          Held(wanted.y, m_Fight.max.y - ReachAbove(reach), m_Fight.min.y + ReachBelow(reach))};
}
