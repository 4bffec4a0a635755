/*
 * Finds a card that covers something else the player should see. WordsStandApart gathers boxes in
 * pixels, first of the standing GivesWay cards, then of bubbles, dialogue, caption and the
 * monsters' stars, and reports the first overlapping pair that has a card in it. Watch calls it as
 * one of its looks, so an empty text means that nothing is wrong.
 */
#include <fmt/format.h>

#include "engine/render/Camera.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "engine/ui/Canvas.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/story/talk/DialogPaoNew.h"
#include "game/ui/UIManager.h"
#include "game/ui/screen/GivesWay.h"
#include "tests/support/bot/Onlooker.h"

namespace {

constexpr float Edge = 3;         // pixels that may meet at the edges
constexpr float SeenStar = 0.2f;  // of the world; it grows and shrinks

struct Seen {
  std::string name;
  Bounds box;  // in pixels
  bool gives;
};

Bounds BoxOf(const Object& widget) {
  const Bounds own = widget.LocalBounds();
  const Vector2 a(widget.ToWorld(Vector3(own.min, 0))), b(widget.ToWorld(Vector3(own.max, 0)));
  // A flip between the two spaces may swap the corners, so they are sorted again.
  return {glm::min(a, b), glm::max(a, b)};
}

bool Overlap(const Bounds& a, const Bounds& b) {
  // A box that ends at 100 and one that begins at 97 only touch; if it begins at 96, they overlap.
  return a.min.x + Edge < b.max.x && b.min.x + Edge < a.max.x && a.min.y + Edge < b.max.y && b.min.y + Edge < a.max.y;
}

}

/// No notice, card or title lies over another one, or over a star, a speech bubble, a caption or a dialogue.
std::string Onlooker::WordsStandApart() {
  std::vector<Seen> seen;
  for (const GivesWay* words : GivesWay::All())
    if (words->Stands()) seen.push_back({words->Self().Path(), BoxOf(words->Card()), true});
  // Only a card can be at fault, so without one the rest isn't gathered.
  if (seen.empty()) return {};

  for (const auto& [speaker, bubble] : ScriptMgr::Instance().m_DialogPaoList)
    if (bubble && bubble->IsOnScreen())
      seen.push_back({fmt::format("the bubble of {}", speaker), BoxOf(bubble->Self().Child("buttomIcon")), false});
  for (const auto& [id, band] : {std::pair(UIPage::Dialog, "buttom"), {UIPage::CaptionPage, "buttom/buttomIcon"}})
    if (const auto* page = UIManager::Instance().GetUIPage<UIPageBase>(id); page && page->Active())
      seen.push_back({ToText(id), BoxOf(page->Self().Child(band)), false});
  for (const Monster* monster : ActorObjectMgr::Instance().Get<Monster>()) {
    const auto* star = monster->Self().TryGetBelow<SkeletonSlot>();
    const Bounds world = star ? star->WorldBounds() : Bounds{};
    // A star counts only from a width of 0.2 on, and without a camera it has no place in pixels to
    // compare.
    if (world.Size().x < SeenStar || !Camera::Main()) continue;
    seen.push_back(
        {"the star of " + monster->Self().Name(),
         {Camera::Main()->WorldToPixels(Vector3(world.min, 0)), Camera::Main()->WorldToPixels(Vector3(world.max, 0))},
         false});
  }

  // Cards head the list, so looking only forward from i still pairs each card with everything
  // else.
  for (size_t i = 0; i < seen.size(); ++i)
    for (size_t j = i + 1; j < seen.size(); ++j)
      if (seen[i].gives && Overlap(seen[i].box, seen[j].box))
        return fmt::format("{} lies over {}, as she stands at {:.1f},{:.1f}", seen[i].name, seen[j].name,
                           MyPlayer::Instance()->Postion().x, MyPlayer::Instance()->Postion().y);
  return {};
}
