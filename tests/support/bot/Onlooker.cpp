/*
 * Checks the picture while the bot plays. Watch counts the frames, and at every fifth it runs both
 * looks; a look that returns text adds to the fault kept under the place and the look's number.
 * Only the first text is kept, with a count, so a lasting fault makes one line. SheIsWhole relies
 * on the same frame counter to let the view settle after a scene.
 */
#include "tests/support/bot/Onlooker.h"

#include <fmt/format.h>

#include "engine/render/Batch.h"
#include "engine/render/Camera.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/window/ImaginedScreen.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/ui/UIManager.h"

namespace {

constexpr int EveryFrames = 5;
constexpr int WayBack = 45;  // frames for a view that a scene had taken elsewhere

/// What she is herself: neither weapons nor what flutters behind her.
constexpr std::string_view HerBody[] = {"head",  "chest",  "hip",   "armF",  "foreF",  "armB", "foreB",
                                        "shinF", "thighF", "footF", "shinB", "thighB", "footB"};

}

// The imagined size is global, so two onlookers alive at once would overwrite each other's, and
// the first to go sets it back to the usual one.
Onlooker::Onlooker(Vector2 screen) : m_Screen(screen) { ImaginedScreen::s_Size = screen; }
Onlooker::~Onlooker() { ImaginedScreen::s_Size = ImaginedScreen::Usual; }

void Onlooker::Watch() {
  if (++m_Frames % EveryFrames != 0 || !MyPlayer::Instance() || !Camera::Main()) return;
  const std::string place = LevelMgr::PartKey(LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part);
  size_t kind = 0;
  for (const auto look : {&Onlooker::SheIsWhole, &Onlooker::WordsStandApart}) {
    ++kind;
    const std::string wrong = (this->*look)();
    if (wrong.empty()) continue;
    Fault& fault = m_Faults[{place, kind}];
    if (fault.times++ == 0) fault.first = wrong;
  }
}

std::vector<std::string> Onlooker::Faults() const {
  std::vector<std::string> faults;
  for (const auto& [where, fault] : m_Faults)
    faults.push_back(
        fmt::format("{} on {} x {}: {} ({} times)", where.first, m_Screen.x, m_Screen.y, fault.first, fault.times));
  return faults;
}

/// But while she isn't shown, or a scene shows something else.
std::string Onlooker::SheIsWhole() {
  const MyPlayer& she = *MyPlayer::Instance();
  const Skeleton* figure = she.IsReady() ? she.Animation()->Skeleton() : nullptr;
  const AutoCam* rig = CameraMgr::Instance().AutoCamera();
  const bool seen = figure && figure->IsOn() && rig && rig->Target() && rig->IsFollowing() &&
                    !UIManager::Instance().IsShown(UIPage::LoadingPage);
  if (!seen) m_AwaySince = m_Frames;
  // While she is unseen the difference is zero, so below this line figure is never null. If she
  // was last unseen at frame 100, looking resumes at 145.
  if (m_Frames - m_AwaySince < WayBack) return {};

  const Bounds view = Camera::Main()->WorldBounds(0);
  Vertex corners[4];
  for (const std::string_view part : HerBody) {
    const auto* slot = figure->Slot(part);
    // A part that has no slot, or nothing to lay out just now, can't be cut and is skipped.
    if (!slot || !figure->Lay(*slot, corners)) continue;
    for (const Vertex& corner : corners)
      if (!view.Contains(Vector2(corner.position)))
        return fmt::format(
            "she is cut at her {}, at {:.1f},{:.1f} in {}; the view goes from {:.1f},{:.1f} to {:.1f},{:.1f}", part,
            she.Postion().x, she.Postion().y, ToText(she.CurActionState()), view.min.x, view.min.y, view.max.x,
            view.max.y);
  }
  return {};
}
