/*
 * Adds edge colliders to the scene on waking: a plank gets one on the layer Step with a material
 * and step sounds, a fence puts up two upright ones on Default. Only the plank draws something,
 * and its Cut paints from back to front, so that later bars cover parts of earlier ones.
 */
#include "game/levels/scenery/Plank.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/looks/FloorEffect.h"

COMPONENT(Plank);
COMPONENT(Fence);

namespace {

constexpr Color Top{0.85f, 0.65f, 0.47f}, Board{0.55f, 0.40f, 0.38f}, Beam{0.35f, 0.25f, 0.31f},
    Leg{0.23f, 0.18f, 0.29f};
constexpr float LegInset = 0.4f, BoardLength = 0.75f;
constexpr float FenceBeyond = 20;  // above and below the place

Object& AddEdge(Object& parent, const char* name, const char* layer, Vector2 from, Vector2 to) {
  Object* edge = Object::Create(name, &parent);
  edge->m_Layer = Layers::Number(layer);
  edge->Add<EdgeCollider>()->SetPoints({from, to});
  return *edge;
}

}

void Plank::OnWake() {
  const Vector2 half(m_Length / 2, 0);
  Object& step = AddEdge(Self(), "Plank", "Step", m_At - half, m_At + half);
  step.Add<ObjStateTags>()->CurMaterial = EMaterial::Wood;
  step.Add<FloorEffect>()->VoiceList = {"step_stone", "step_stone_2", "step_stone_3", "step_stone"};
}

void Plank::Cut(Sheet& sheet) const {
  // Measures downwards from the plank's upper side, so bars with the same start overlap and the
  // thinner ones must come later.
  const auto bar = [&](float left, float right, float below, float thick, Color color) {
    const float top = m_At.y - below;
    sheet.Fill({{left, top}, {right, top}, {right, top - thick}, {left, top - thick}}, color * m_Color);
  };
  const float left = m_At.x - m_Length / 2, right = left + m_Length;
  for (const auto& [x, inward] : {std::pair(left + LegInset, 1.0f), {right - LegInset, -1.0f}}) {
    const Vector2 brace[] = {{x, m_At.y - 0.75f}, {x + 0.55f * inward, m_At.y - 0.15f}};
    sheet.Stroke(brace, 0.07f, Leg * m_Color);
    // With legs at 0 they still reach 0.85 down, just past the foot of the brace at 0.75.
    bar(x - 0.08f, x + 0.08f, 0, std::max(m_Legs, 0.85f), Leg);
    bar(x - 0.08f, x - 0.03f, 0, std::max(m_Legs, 0.85f), Beam);
  }
  bar(left + 0.06f, right - 0.06f, 0, 0.2f, Beam);
  bar(left, right, 0, 0.14f, Board);
  // Joints between boards: a length of 3 has them 0.75, 1.5 and 2.25 from the left, and the 0.1
  // keeps one from falling on the right end.
  for (float x = left + BoardLength; x < right - 0.1f; x += BoardLength) bar(x, x + 0.03f, 0, 0.14f, Beam);
  bar(left, right, 0, 0.05f, Top);
}

void Fence::OnWake() {
  const auto& points = Self().Get<EdgeCollider>().Points();
  // minmax needs at least one point.
  if (points.empty()) return;
  const auto [left, right] = std::ranges::minmax(points, {}, &Vector2::x);
  const auto [low, high] = std::ranges::minmax(points, {}, &Vector2::y);
  // Points that span 0,0 to 60,12 give walls at 0 and 60, each from -20 to 32.
  for (const float x : {left.x, right.x})
    AddEdge(*Self().Parent(), "Fence", "Default", {x, low.y - FenceBeyond}, {x, high.y + FenceBeyond});
}
