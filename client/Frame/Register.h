#pragma once

namespace Vorn {

// Lets templates use what stands in this module.
void RegisterFrame();

}
