#pragma once

/// Of the sample scenes.
inline constexpr int Floor = 10, Player = 11, Bullet = 13, Trigger = 14, Interactive = 18, Movable = 23;
