/*
 * Redraws the time left once a second until the limit is reached, then empties the text and
 * removes the entry that holds it.
 */
#include "game/progression/achievements/ShopItemTimeCount.h"

#include <fmt/format.h>

#include "engine/scene/Classes.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/selection/HandleSelect.h"

COMPONENT(ShopItemTimeCount);

void ShopItemTimeCount::Refresh() {
  using namespace std::chrono;
  // Elapsed time is rounded up, so the text never promises too much: 27 hours less 3090.5 seconds
  // leaves 94109, shown as 26h8m29s.
  const int64_t left = (hours(LimitHours) - ceil<seconds>(system_clock::now() - beginTime)).count();
  Text& text = Self().Get<Text>();
  if (left <= 0) {
    text.SetText("");
    // No further Delay is set, which ends the repetition.
    return RemoveEntry();
  }
  text.SetText(Fill(ShowStringTag, {fmt::format("{0}h{1}m{2}s", left / 3600, left / 60 % 60, left % 60)}));
  Delay(1, &ShopItemTimeCount::Refresh);
}

void ShopItemTimeCount::RemoveEntry() {
  HandleSelect& list = Self().GetAbove<HandleSelect>();
  const auto& entries = list.Items();
  const auto own = std::ranges::find_if(entries, [&](const auto& entry) { return Self().IsBelow(entry->Self()); });
  if (own != entries.end()) list.RemoveIndex(int(own - entries.begin()), false);
}
