/*
 * Shows a map larger than its view and moves it by keys or dragging. Pressed and released
 * directions set and clear four flags, which DoUpdate turns into a step in each frame. Opening,
 * keys and dragging all place the map through GetTruePos, so none of them can push it past its
 * bounds.
 */
#include "game/progression/pages/MapPage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/controls/Button.h"
#include "game/levels/LevelMgr.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/DragArea.h"

COMPONENT(MapPage);

namespace {

constexpr Vector2 LeftDownPos{-1150, -790}, RightUpPos{0, 0};  // between these the map covers its view
constexpr float PanStep = 10;                                  // in a frame

/// The keys of the areas' names, from 1 on. An area's number is that of its level.
constexpr const char* Areas[] = {"JJF", "YJD", "FMZ", "XQC", "JYZ",  "KYZ", "WL",
                                 "XY",  "SJ",  "JLS", "JY",  "LFGB", "SZGM"};

}

void MapPage::RegisterControl() {
  AddInputListener();
  m_Map = &Child("ScrollTest/map");
  m_Pos = &Child("ScrollTest/map/position");
  AddEvent(Child<DragArea>("ScrollTest").m_Dragged, &MapPage::Pan);
  AddEvent(Child<Button>("backButton").m_Clicked, &MapPage::onCancelPressedEvent);
}

template <bool MapPage::*direction>
void MapPage::BindDirection(Action action) {
  // The flag is a template argument, so one pair of handlers serves all four directions. Pressing
  // sets it and releasing clears it.
  AddKeys(action, Trigger::Down, &MapPage::Hold<direction, true>);
  AddKeys(action, Trigger::Up, &MapPage::Hold<direction, false>);
}

void MapPage::RegisterEvents() {
  AddKeys(Action::Cancel, Trigger::Up, &MapPage::onCancelPressedEvent);
  BindDirection<&MapPage::m_Up>(Action::Up);
  BindDirection<&MapPage::m_Down>(Action::Down);
  BindDirection<&MapPage::m_Left>(Action::Left);
  BindDirection<&MapPage::m_Right>(Action::Right);
}

void MapPage::ViewPanel() {
  RefreshLanguage();
  const Object* node = m_Map->TryChild(ToText(LevelMgr::Instance().m_Level));
  // Without a node named after the level's number, marker and map stay as they are.
  if (!node) return;
  const Vector3 place = node->LocalPosition();
  m_Pos->SetLocalPosition(place);
  // Puts the level in the middle of the view, as far as the bounds allow. For a view of 1000 by
  // 600 and a node at (300, 700) this asks for (200, -400), which becomes (0, -400).
  m_Map->SetLocalPosition(GetTruePos(Vector3(Child("ScrollTest").Size() * 0.5f, 0) - place));
}

void MapPage::RefreshLanguage() {
  for (size_t i = 0; i < std::size(Areas); ++i) Say(fmt::format("ScrollTest/map/{}/name", i + 1), Areas[i]);
  OfferKeys("operateBack", {{"J", Action::UIMove, "moveMap"}, {"K", Action::Cancel, "back"}});
}

/// The view goes where the keys point, so the map goes the other way.
void MapPage::DoUpdate() {
  // Of two opposite keys held together, Left wins over Right and Up over Down. Two keys at right
  // angles move the map along both axes.
  const Vector2 way(m_Left ? 1 : m_Right ? -1 : 0, m_Up ? -1 : m_Down ? 1 : 0);
  if (way != Vector2(0, 0)) Pan(way * PanStep);
}

void MapPage::Pan(Vector2 by) { m_Map->SetLocalPosition(GetTruePos(m_Map->LocalPosition() + Vector3(by, 0))); }

// Limits x and y separately and keeps z: (50, -800) becomes (0, -790).
Vector3 MapPage::GetTruePos(Vector3 pos) { return {glm::clamp(Vector2(pos), LeftDownPos, RightUpPos), pos.z}; }
