#pragma once
#include <filesystem>
#include <vector>

/// For checks, which walk through content: the files in a folder on disk, and below it, that can be loaded as assets.
/// What editors and patches leave beside them, such as Names.csv.orig and .#Part_1.xml, can't.
std::vector<std::filesystem::path> AssetFiles(const std::filesystem::path& folder);
