#pragma once

class CanvasGroup;

/// To be called in each frame: while this lies over anything of these layers, it lets it be seen. The core is the part
/// of its width that counts; a round button has no corners.
void SeeThrough(CanvasGroup& cover, unsigned layers, float core = 1);
