#pragma once

/// A menu or the settings hold the world still. The clock runs on meanwhile, so what lives by it has to ask.
bool BehindMenu();
