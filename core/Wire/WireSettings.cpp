#include "core/Wire/WireSettings.h"

namespace Vorn {

const WireSettings& WireSettings::Get() {
  static const WireSettings settings;
  return settings;
}

}
