#pragma once

namespace Vorn {

// Lets templates use the components of every room, and fills the hooks through which lower rooms reach higher
// ones.
void RegisterRooms();

}
