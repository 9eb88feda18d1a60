#pragma once

namespace Vorn {

// Lets templates use the components of this module.
void RegisterUi();

}
