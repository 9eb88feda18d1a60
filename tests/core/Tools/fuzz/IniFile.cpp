/*
 * Feeds any bytes to the settings parser, which may refuse them only with a std::runtime_error.
 */
#include "core/Tools/IniFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  base::MemoryStream stream(base::List<uint8_t>(data, data + size));
  try {
    Plist::いに().Load(stream);
  } catch (const std::runtime_error&) {
  }
  return 0;
}
