#pragma once

#include <cstdint>

#include "engine/Core/Routine.h"

namespace Vorn {

// Sends a stamp to the battle room, over the hub in use. Nothing is sent until the routine is started. The
// stamp is shown when the hub pushes it back.
engine::Routine<> SendRoomStamp(int64_t stampId);

}
