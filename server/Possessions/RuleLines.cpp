#include "server/Possessions/RuleLines.h"

#include <sstream>
#include <stdexcept>

#include <fmt/format.h>

#include "base/TextLines.h"
#include "base/Utf.h"

namespace server {

void ForEachRuleLine(std::string_view fileName, std::string_view text,
                     const std::function<void(const std::vector<std::string>& cells)>& read) {
  base::ForEachLine(text, fileName, [&](const base::TextLine& line) {
    std::vector<std::string> cells;
    for (auto& cell : base::Split(line.text, "|")) cells.emplace_back(base::Trim(cell));
    read(cells);
  });
}

std::vector<Gift> ReadGifts(std::string_view text) {
  std::vector<Gift> gifts;
  if (text.empty()) return gifts;
  for (auto& part : base::Split(text, ",")) {
    std::istringstream words(part);
    std::string kind, rest;
    Gift gift;
    bool isRead = words >> kind >> gift.id >> gift.quantity && !(words >> rest);
    auto known = base::ParseEnum<VORN::RewardContentType>(kind);
    if (!isRead || !known || gift.quantity < 1)
      throw std::invalid_argument(fmt::format("\"{}\" is not a kind, an id and a quantity", part));
    gift.kind = *known;
    gifts.push_back(gift);
  }
  return gifts;
}

}
