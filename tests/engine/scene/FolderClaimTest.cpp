/*
 * Checks that a claim on a folder shuts out a second one for as long as the first object lives,
 * that a refused claim takes nothing away, and that the folder is empty afterwards.
 */
#include "engine/scene/files/FolderClaim.h"

#include <gtest/gtest.h>

#include "tests/support/TestEngine.h"

TEST(FolderClaims, ASecondIsRefusedUntilTheFirstHasEndedAndLeavesNothing) {
  const TestEngine engine;
  const auto folder = engine.Folder() / "claimed";
  EXPECT_FALSE(FolderClaim(folder).IsRefused()) << "what isn't there can't be shared";
  std::filesystem::create_directories(folder);
  {
    const FolderClaim first(folder);
    EXPECT_FALSE(first.IsRefused());
    EXPECT_TRUE(FolderClaim(folder).IsRefused());
    EXPECT_TRUE(FolderClaim(folder).IsRefused()) << "who was refused holds nothing";
  }
  EXPECT_FALSE(FolderClaim(folder).IsRefused());
  EXPECT_TRUE(std::filesystem::is_empty(folder));
}
