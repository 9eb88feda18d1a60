#pragma once

namespace Vorn {

// The module's components, for templates.
void RegisterSound();

}
