#pragma once

class Character;

// What a fight takes from her, in the order in which she gets it back.

/// A scene is played, or a master has had his last blow: until the end of the fight nothing hurts her.
bool SheIsBeyondHarm();
/// Somebody who has entered the fight still lives: she has no other thoughts.
bool AnEnemyIsLeft();
/// The same, but none of them is in the picture, so she may think that the fight is over.
bool EnemiesAreOutOfSight();
/// Enemies are left, or more are on their way, so she can't look into her book. Once a master and all who stood by him
/// have fallen, the rest of the fight is only told.
bool SheHasToFight();
/// It has been told to its end: exits open, and the game is saved.
bool TheFightIsOver();

/// This one is bound to die now. With a boss ends what he has thrown, and she has won.
void HasLastBlow(const Character& who);
