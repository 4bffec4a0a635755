#pragma once

class CanvasGroup;
class Object;

/// The widget lies over anything of these layers. The core is the part of its width that counts; a round button has no
/// corners.
bool LiesOver(const Object& widget, unsigned layers, float core = 1);

/// To be called in each frame: while something else is to be seen, this fades to the least that it needs.
void SeeThrough(CanvasGroup& cover, bool lets, float least = 0.25f);
