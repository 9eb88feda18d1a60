/*
 * Makes SoundOnShow known to the engine under its own name.
 */
#include "client/Common/BattleSounds/BattleSounds.h"

namespace Vorn {

void RegisterCommonBattleSounds() { engine::RegisterComponent<SoundOnShow>("SoundOnShow"); }

}
