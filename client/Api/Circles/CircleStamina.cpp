#include "client/Api/Circles/CircleStamina.h"

#include <algorithm>

#include "core/State/Account.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

std::optional<CircleStamina> CircleStamina::In(int64_t circleId) {
  if (!Account::headerInfo) return std::nullopt;
  auto& all = Account::headerInfo->CircleStaminaInfoList;
  auto sent = std::ranges::find_if(all, [&](auto& info) { return info && info->CircleId == circleId; });
  if (sent == all.end()) return std::nullopt;
  auto remaining = (*sent)->FullRecoverAt - ServerClock::Now();
  if (remaining.ticks <= 0) return CircleStamina{std::max((*sent)->Stamina, Full), std::nullopt};
  auto one = TimeOfOnePoint.ticks;
  auto missing = (remaining.ticks + one - 1) / one;
  // Nothing takes stamina away without a new header.
  return CircleStamina{std::max((*sent)->Stamina, Full - int32_t(missing)),
                       base::TimeSpan{remaining.ticks - (missing - 1) * one}};
}

}
