#include "client/Common/Debug/DebugPanel.h"

namespace Vorn {

void RegisterCommonDebug() {
  engine::RegisterComponent<DebugPanel>("DebugPanel");
  engine::RegisterComponent<DebugRow>("DebugRow");
}

}
