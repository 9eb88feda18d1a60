#pragma once

namespace engine {

// Lets templates use the controls, and the box that takes touches in the world, by their class names.
void RegisterControls();

}
