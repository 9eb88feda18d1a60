#pragma once

// The ground of a battle. An operation's mapChipName names a set of content/pictures/tiles, published as
// "model/stage/mapchip/market" with one template for each chip that a zone can draw:
//
//   Prefabs/market01 to 05    the street, clean or worn; it fits beside any other, however it is turned
//   Prefabs/market06, 07      a high and a low roof
//
// A chip is one unit wide and lies around its object. The set's other pictures come along as sprites ("bend",
// "entrance", "exit-2"), for the board to lay over the street.

#include "tools/pack/Figures.h"

namespace pack {

// Adds operations whose set doesn't exist to `problems`.
std::vector<Bundle> MapChipBundles(const World& world, const Studio& studio, Problems& problems);

}
