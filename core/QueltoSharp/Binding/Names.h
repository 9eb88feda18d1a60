#pragma once

// The readable names of the library's entries and the names they are exported under, as tables that tools can
// list.

#include <array>
#include <string_view>

#include "native/api/Entries.h"

#define NAME(ordinal, name) static constexpr std::string_view name = ::native::exports::name;
#define ENTRY(ordinal, name, result, arguments) NAME(ordinal, name)

namespace LibQuelto {

struct ONK {
  // The build of the library that the table belongs to.
  static constexpr std::string_view REVISION = "5D0A1F7C93E24B68A7C1D2F4096B8E3355AA01E6";
#include "native/api/CoreTable.inc"

  static const std::array<std::string_view, 333> Gachas;
};

}

namespace Quelto {

struct ONK {
  static constexpr std::string_view REVISION = "A94C2E7705B14F3D8E60C7D91B52F8A6430D17BE";
#include "native/api/ExtensionTable.inc"

  static const std::array<std::string_view, 73> Gachas;
};

}

#undef ENTRY
#undef NAME
