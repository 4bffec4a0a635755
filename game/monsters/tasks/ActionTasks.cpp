#include "engine/tree/TreeTask.h"

namespace {

/// Does nothing: the whole mind of those who are steered by the player.
struct Idle : TreeTask {};
TREE_TASK(Idle);

}
