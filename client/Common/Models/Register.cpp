/*
 * Registers the character tap field with the engine under its class name.
 */
#include "client/Common/Models/CharacterTapField.h"

namespace Vorn {

void RegisterCommonModels() { engine::RegisterComponent<CharacterTapField>("CharacterTapField"); }

}
