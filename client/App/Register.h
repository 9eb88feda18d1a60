#pragma once

namespace Vorn {

// Lets templates use the components of every module, and fills the hooks through which lower modules reach
// higher ones.
void RegisterGame();

}
