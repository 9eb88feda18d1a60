#pragma once

#include <optional>

#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

struct QueltoOSVersion {
  uint32_t MajorVersion = 0;
  uint32_t MinorVersion = 0;
  uint32_t BuildNumber = 0;
  uint32_t PlatformId = 0;
};

class QueltoSystemInfo {
public:
  static bool IsWinRTCompatOS() { return NativeMethods::QltIsWinRTCompatOS(); }
  // None when the system doesn't tell.
  static std::optional<QueltoOSVersion> VersionInfo() {
    native::PQLT_OS_VERSION version{};
    if (!NativeMethods::QltGetOSVersion(&version)) return std::nullopt;
    return QueltoOSVersion{version.MajorVersion, version.MinorVersion, version.BuildNumber,
                           version.PlatformId};
  }

private:
  struct NativeMethods {
    STUB(QltIsWinRTCompatOS)
    STUB(QltGetOSVersion)
  };
};

}
