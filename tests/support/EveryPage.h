#pragma once
#include <functional>

#include "tests/support/PlayerTest.h"

/// Expects all texts to fit, and leaves pictures of screens of every shape where HEROINE_SHOTS asks for them.
inline void LookAt(PlayerTest& player, const std::string& name) {
  EXPECT_THAT(PlayerTest::BadTexts(), testing::IsEmpty()) << name;
  constexpr std::pair<const char*, Vector2> screens[] = {
      {"16x9", {960, 540}}, {"4x3", {800, 600}}, {"20x9", {1200, 540}}, {"small", {640, 360}}};
  for (const auto& [shape, size] : screens)
    player.Shot(fmt::format("{}By{}-{}", name, ToText(player.m_Hand), shape), size);
}

/// How a player opens a page in the middle of the play, uses it and leaves it.
struct PageWalk {
  using Steps = std::function<void(PlayerTest& player)>;
  std::string name;
  UIPage page;
  Steps open;  // sets up what the page needs, too
  Steps use;   // and expects what comes of it
  Steps leave;
};

/// Each page is walked by keys alone, by pad alone and by touch alone, and looked at in both languages; afterwards the
/// play goes on. A page joins from its own test file:
///
///   INSTANTIATE_TEST_SUITE_P(Map, EveryPage, ByEveryHand({{"Map", UIPage::MapPage, open, use, leave}}), WalkName);
///
/// With HEROINE_SHOTS=folder the walks also leave pictures of each page, on screens of every shape.
class EveryPage : public PlayerTest, public testing::WithParamInterface<std::tuple<PageWalk, PlayerTest::Hand>> {};

inline auto ByEveryHand(const std::vector<PageWalk>& walks) {
  using Hand = PlayerTest::Hand;
  return testing::Combine(testing::ValuesIn(walks), testing::Values(Hand::Keys, Hand::Pad, Hand::Touch));
}

inline std::string WalkName(const testing::TestParamInfo<EveryPage::ParamType>& walk) {
  return std::get<0>(walk.param).name + "By" + ToText(std::get<1>(walk.param));
}

inline void PrintTo(const PageWalk& walk, std::ostream* out) { *out << walk.name; }
