#pragma once
#include <filesystem>

/// Plays each move of the table MoveDemos against a watchman, in a game of its own without a display, and writes it as
/// NAME.mp4 into the folder. The player's saves and achievements aren't touched. False, with a line in the log, when
/// not all of them could be made, or when a move didn't hit.
bool MakeSkillFilms(const std::filesystem::path& folder);
