#include "engine/base/Random.h"
#include "tests/support/Battlefield.h"
#include "tests/support/Seeds.h"

// Several who fight at close quarters, and who all come from her right.

namespace {

using enum EActionState;

constexpr int OneSecond = 60;  // frames
constexpr const char *Watchman = "QJSwordman", *FanBearer = "QJShieldMan", *Ox = "QJBigSwordman";

class Crowds : public Battlefield {
 protected:
  /// What a minute shows; times in frames.
  struct Seen {
    int surrounded = 0;    // she had somebody on either side
    int atOnce = 0;        // more than one attacked
    int longestStack = 0;  // two stood in each other
    int longestWait = 0;   // of one for his next attack
    int mostStarts = 0;    // how often one set off
  };

  Seen Watch(const std::vector<const char*>& kinds) {
    struct One {
      Monster* monster;
      int waited = 0, starts = 0;
      bool moved = false;
    };
    std::vector<One> all;
    for (const char* kind : kinds)
      all.push_back({&Spawn(int(all.size()) + 1, {5 + 1.5f * float(all.size()), 0}, kind)});

    Seen seen;
    std::map<std::pair<One*, One*>, int> stacked;
    for (int frame = 0; frame < 60 * OneSecond; ++frame, m_Game.Frames(1)) {
      She().Property()->addCurHPToMax();
      int left = 0, attackers = 0;
      for (One& one : all) {
        const float x = one.monster->Postion().x;
        const EActionState state = one.monster->CurActionState();
        left += x < She().Postion().x;
        attackers += state == attack;
        one.waited = state == attack ? 0 : one.waited + 1;
        one.starts += !std::exchange(one.moved, state == move) && state == move;
        seen.longestWait = std::max(seen.longestWait, one.waited);
        seen.mostStarts = std::max(seen.mostStarts, one.starts);
        for (One* other = all.data(); other != &one; ++other) {
          int& time = stacked[{&one, other}];
          time = std::abs(x - other->monster->Postion().x) < 0.3f ? time + 1 : 0;
          seen.longestStack = std::max(seen.longestStack, time);
        }
      }
      seen.surrounded += left > 0 && left < std::ssize(all);
      seen.atOnce += attackers > 1;
    }
    for (const One& one : all) Script(fmt::format("removeMonster({})", one.monster->Param().ID));
    return seen;
  }
};

}

TEST_F(Crowds, TheyGoRoundHerTakeTurnsAndKeepApart) {
  struct Case {
    std::vector<const char*> kinds;
    int surrounded;  // seconds at the least; a shove or a charge drives her out from between them
  };
  const Case cases[] = {{{Watchman, Watchman}, 35},
                        {{FanBearer, FanBearer}, 4},
                        {{FanBearer, Watchman, Watchman}, 25},
                        {{Ox, FanBearer, Watchman}, 1}};
  Begin();
  for (const Case& one : cases)
    for (int seed = 0; seed < Seeds(1); ++seed) {
      SCOPED_TRACE(fmt::format("{} behind a {}, seed {}", one.kinds.size() - 1, one.kinds[0], seed));
      Random::Seed(uint64_t(seed));
      Put({0, 0});
      const Seen seen = Watch(one.kinds);
      EXPECT_GT(seen.surrounded, one.surrounded * OneSecond);
      EXPECT_LT(seen.atOnce, 3 * OneSecond);
      EXPECT_LT(seen.longestStack, 3 * OneSecond);
      EXPECT_LT(seen.longestWait, 25 * OneSecond);
      EXPECT_LT(seen.mostStarts, 60);
    }
}
