#pragma once

/// All fighters and effects stand still for a moment. What flies flies on.
void HitStop(float seconds);
