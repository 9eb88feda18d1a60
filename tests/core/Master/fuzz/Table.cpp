#include "base/Log.h"
#include "core/Master/Cards.h"
#include "core/Master/Fill.h"

// A record is refused when the table is filled, or all of its rows can be read ever after.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Vorn::SkinMaster skins;
  try {
    skins.InitializeFromBeit(base::List<uint8_t>(data, data + size));
  } catch (const BeitLeader::BeitError&) {
    return 0;
  }
  int64_t sum = 0;
  for (auto& skin : skins.All()) sum += skins.Exists(skin.id);
  return sum < 0;
}
