#pragma once

namespace engine {

// Lets templates use the components of canvases and cameras by their class names.
void RegisterUi();

}
