#pragma once

namespace Vorn {

// Calls the Register function of every module of client/Common and client/Scenes that the program links.
// CMake generates it (cmake/Modules.cmake). It may be called again: registering replaces.
void RegisterModules();

}
