#pragma once

namespace Vorn {

// The room's components, for templates.
void RegisterSound();

}
