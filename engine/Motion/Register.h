#pragma once

namespace engine {

// Lets templates use animators, effects and figures by their class names.
void RegisterMotion();

}
