#pragma once

// The audio entries of the native library, in a table of their own.

#include <array>
#include <string_view>

#include "native/api/Audio.h"

namespace VoskAudio {

struct ONK {
  static constexpr std::string_view REVISION = "C2E5907B4D18AF63E07B6A91D35C84F20B7AE916";
#define NAME(ordinal, name) static constexpr std::string_view name = ::native::exports::name;
#define ENTRY(ordinal, name, result, arguments) NAME(ordinal, name)
#include "native/api/AudioTable.inc"
#undef ENTRY
#undef NAME

  // All of them, the last declared first.
  static const std::array<std::string_view, 80> Gachas;
};

}
