/*
 * Checks that ContentBuilt and the folder above ContentSources are there on disk.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "ContentFolders.h"

TEST(Build, KnowsItsContent) {
  EXPECT_TRUE(std::filesystem::is_directory(std::filesystem::path(ContentSources).parent_path()));
  EXPECT_TRUE(std::filesystem::is_directory(ContentBuilt));
}
