#pragma once
#include <filesystem>
#include <string_view>

#include "engine/base/Math.h"

class Engine;

/// For those who lay out places: begins the game in the place that the launch options name, without drawing the way
/// there, and writes pictures with the heroine at each of the spots ("12,3 40,9"), or on every screen ("all"). They are
/// numbered: ford.png becomes ford-1.png and on. False, with a log line, when that fails.
bool ShootPlace(Engine& engine, std::string_view spots, Vector2 size, const std::filesystem::path& file);
