/*
 * Ties the component type SoundEvent to the name it is registered by.
 */
#include "client/Sound/Register.h"

#include "client/Sound/SoundEvent.h"
#include "client/Sound/VoskuAudioDispatcher.h"

namespace Vorn {

void RegisterSound() { engine::RegisterComponent<SoundEvent>("SoundEvent"); }

}
