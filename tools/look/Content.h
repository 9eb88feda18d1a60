#pragma once

#include <memory>

#include "engine/Files/Assets.h"

namespace look {

// The resources that come with the program, as the game reads them; what has changed in content/ is packed
// anew. The game's tables may be broken meanwhile.
std::shared_ptr<engine::Bundle> OpenContent();

}
