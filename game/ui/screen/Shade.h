#pragma once

/// A lesson has darkened the picture: nothing else in it can be read. What had begun to be told waits, and is told
/// again.
bool ALessonShades();
