#pragma once

class Character;

/// Nothing hurts her: a scene is played, or a boss has had his last blow and the fight isn't over yet.
bool SheIsSafe();
/// This one is bound to die now. With a boss ends what he has thrown, and she has won.
void HasLastBlow(const Character& who);
