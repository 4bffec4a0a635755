#pragma once
#include <filesystem>
#include <string_view>

/// Draws clips into a PNG file for whoever writes them: "Skeletons/MC:run,idle", or "Skeletons/MC" for all. Each is a
/// row of figures with their times in frames, and begins where the one before ends. Opens a window of its own that
/// nobody sees. False when there is no such skeleton or clip.
bool DrawClips(std::string_view clips, const std::filesystem::path& file);
