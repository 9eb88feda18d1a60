#pragma once

// The large figure in front of a camera rig, as cut-ins and results show it.

#include <string>

#include "engine/Core/Object.h"

namespace Battle {

// Gives a large figure the size that the rigs are made for, and the movements of a fight. It then stands at
// its parent's origin, lifted by `height`.
void PrepareForFilming(engine::Object& model, float height);

// Plays a movement from its start, and its "_Hair" form where the hair has an animator of its own.
void PlayWithHair(engine::Object& model, const std::string& motion);

}
