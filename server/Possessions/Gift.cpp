#include "server/Possessions/Gift.h"

#include <sstream>

#include "base/Enum.h"
#include "base/TextLines.h"

namespace server {

NewPlayer NewPlayer::Read(std::string_view text) {
  NewPlayer player;
  base::ForEachLine(text, "NewPlayer.txt", [&](const base::TextLine& line) {
    std::istringstream words{std::string(line.text)};
    std::string kind, rest;
    Gift gift;
    bool isRead = words >> kind >> gift.id >> gift.quantity && !(words >> rest);
    auto known = base::ParseEnum<VORN::RewardContentType>(kind);
    if (!isRead || gift.quantity < 1 || !(known || kind == "Honor"))
      throw std::invalid_argument("a kind, an id and a quantity are expected");
    if (known) {
      gift.kind = *known;
      player.gifts.push_back(gift);
    } else {
      player.honorIds.push_back(gift.id);
    }
  });
  return player;
}

}
