#include "core/Wire/WireSettings.h"

#include "core/Tools/Settings.h"

namespace Vorn {

const WireSettings& WireSettings::Get() { return Settings::Of<WireSettings>(); }

}
