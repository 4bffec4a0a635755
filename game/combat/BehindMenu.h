#pragma once

/// A menu, the settings or a lesson hold the world still. The clock runs on meanwhile, so what lives by it has to ask.
bool BehindMenu();
