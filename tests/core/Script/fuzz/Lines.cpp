// Any bytes as a story: parsed, validated, and run if it is valid.

#include <cstdint>

#include "core/Script/Rehearsal.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Vorn::Adv::Rehearsal::Of({reinterpret_cast<const char*>(data), size});
  return 0;
}
