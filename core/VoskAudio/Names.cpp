/*
 * Fills the table of audio entry names from the list of entries, last declared first.
 */
#include "core/VoskAudio/Names.h"

#include <algorithm>

namespace {

constexpr std::string_view Declared[] = {
#define NAME(ordinal, name) ::native::exports::name,
#define ENTRY(ordinal, name, result, arguments) NAME(ordinal, name)
#include "native/api/AudioTable.inc"
#undef ENTRY
#undef NAME
};

}

const std::array<std::string_view, 80> VoskAudio::ONK::Gachas = [] {
  std::array<std::string_view, 80> names;
  // The list may hold at most 80 entries; fewer would leave empty names at the end.
  std::reverse_copy(std::begin(Declared), std::end(Declared), names.begin());
  return names;
}();
