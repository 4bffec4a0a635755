#pragma once

class Character;

/// Nothing hurts her: a scene is played, or a boss has had his last blow and the fight isn't over yet.
bool SheIsSafe();
/// A fight is on. Once a boss and all who stood by him have fallen, the rest of it is only told.
bool EnemiesAreAbout();
/// This one is bound to die now. With a boss ends what he has thrown, and she has won.
void HasLastBlow(const Character& who);
