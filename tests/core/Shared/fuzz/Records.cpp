// Whatever bytes come in, they are refused or read; and what was read is written so that it reads the same.

#include <cstdlib>

#include "core/Shared/Hubs/ChatHub.h"
#include "core/Shared/Hubs/MultiBattleHub.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/CircleExpeditionService.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Shared/Services/ShopService.h"

using namespace VORN;

template <class T> static void Try(std::string_view bytes) {
  T value;
  try {
    value = Unpack<T>(bytes);
  } catch (const PackError&) {
    return;
  }
  std::string packed = Pack(value);
  if (Pack(Unpack<T>(packed)) != packed) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (!size) return 0;
  std::string_view bytes(reinterpret_cast<const char*>(data) + 1, size - 1);
  switch (data[0] % 9) {
  case 0: Try<Ref<HeaderInfo>>(bytes); break;
  case 1: Try<Ref<ChatMessageLog>>(bytes); break;
  case 2: Try<Ref<BattleCommandBase>>(bytes); break;
  case 3: Try<List<Ref<ShopLinenupInfo>>>(bytes); break;
  case 4: Try<ReadTimes>(bytes); break;
  case 5: Try<SessionData>(bytes); break;
  case 6: Try<DeparturedStageInfo>(bytes); break;
  case 7: Try<Ref<RoomInfo>>(bytes); break;
  case 8:
    try {
      ICircleExpeditionService::ReactExpeditionAsync.Answer(
          bytes, [](int64_t, int64_t, std::optional<int64_t>) { return nullptr; });
    } catch (const PackError&) {
    }
  }
  return 0;
}
