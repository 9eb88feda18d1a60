#include "server/Possessions/Gift.h"

#include <sstream>
#include <stdexcept>

#include <fmt/format.h>

#include "base/Enum.h"

namespace server {

NewPlayer NewPlayer::Read(std::string_view text) {
  NewPlayer player;
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream words(line);
    std::string kind, rest;
    Gift gift;
    if (!(words >> kind) || kind[0] == '#') continue;
    auto known = base::ParseEnum<VORN::RewardContentType>(kind);
    if (!(words >> gift.id >> gift.quantity) || gift.quantity < 1 || words >> rest ||
        !(known || kind == "Honor")) {
      throw std::runtime_error(fmt::format("Line {} of what new players get makes no sense", number));
    }
    if (known) {
      gift.kind = *known;
      player.gifts.push_back(gift);
    } else {
      player.honorIds.push_back(gift.id);
    }
  }
  return player;
}

}
