// Any bytes as a language's file, and its strings as formats with arguments.

#include "base/Format.h"
#include "core/Tools/Localisation/LocaleTables.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  ﾛｹﾞーﾙ::LocaleTables tables;
  try {
    tables.Read({reinterpret_cast<const char*>(data), size}, "fuzzed.xml");
  } catch (const std::runtime_error&) {
  }
  for (auto& [point, string] : tables.Indexed) base::FormatLoosely(string, 1234, "名", 0.5, base::DateTime());
  return 0;
}
