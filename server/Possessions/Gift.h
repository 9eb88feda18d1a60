#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/Shared/Services/GiftService.h"
#include "core/Shared/Services/RewardInfo.h"

namespace server {

// Something that is to be given to a player: so many of an item, a card, a currency.
struct Gift {
  VORN::RewardContentType kind = {};
  // In the tables; currencies have none.
  int64_t id = 0;
  int64_t quantity = 1;
};

// Whether the content knows it; currencies always. What is stored may be of other content (UnknownContent.h).
bool IsKnown(const Gift& gift);
// What one player has sent to another.
Gift ContentOf(const VORN::DirectMessageGiftInfo& sent);

// What players begin with (content/server/NewPlayer.txt).
struct NewPlayer {
  std::vector<Gift> gifts;
  std::vector<int64_t> honorIds;

  // Throws std::runtime_error that names the first line that makes no sense.
  static NewPlayer Read(std::string_view text);
};

}
