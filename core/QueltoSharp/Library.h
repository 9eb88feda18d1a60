#pragma once

#include <array>
#include <cstdint>
#include <stdexcept>
#include <string_view>

#include "core/QueltoSharp/Binding/Names.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

// The general exception of the in-house library.
struct QueltoTowerMansionException : std::runtime_error {
  QueltoTowerMansionException() : std::runtime_error("") {}
  using std::runtime_error::runtime_error;
};

// The version that the game was built for.
struct QueltoVersion {
  static constexpr uint32_t VERSION = native::Version;
  static constexpr uint32_t VERSION_MAJOR = 1;
  static constexpr uint32_t VERSION_MINOR = 0;
  static constexpr uint32_t VERSION_RELEASE = 6;
};

struct Version {
  static constexpr std::string_view Revision = Quelto::ONK::REVISION;
  static constexpr std::string_view Dependency = Symbol::libquelto_so;
  static const std::array<std::string_view, 73>& Gachas() { return Quelto::ONK::Gachas; }
};

class Library {
public:
  // The last step of the program's start. Entries work before it, too.
  static void Startup() {
    NativeMethods::qlt_startup();
    NativeMethods::QltExtender_Initialize();
  }
  static void Cleanup() { NativeMethods::QltExtender_Cleanup(); }

private:
  struct NativeMethods {
    STUB(qlt_startup)
    STUB(QltExtender_Initialize)
    STUB(QltExtender_Cleanup)
  };
};

}
