#include "server/Possessions/Gift.h"

#include <algorithm>
#include <iterator>

#include "base/ParseNumber.h"
#include "base/TextLines.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Possessions/RuleLines.h"

namespace server {

bool IsKnown(const Gift& gift) {
  using Tables = Vorn::MasterDataCollection;
  switch (gift.kind) {
  case VORN::RewardContentType::Item: return Tables::itemMaster.Exists(gift.id);
  case VORN::RewardContentType::Skin: return Tables::skinMaster.Exists(gift.id);
  case VORN::RewardContentType::CharacterCard: return Tables::characterCardMaster.Exists(gift.id);
  case VORN::RewardContentType::TacticsCard: return Tables::tacticsCardMaster.Exists(gift.id);
  default: return true;
  }
}

Gift ContentOf(const VORN::DirectMessageGiftInfo& sent) {
  bool isItem = sent.ContentType == VORN::GiftContentType::Item;
  return {isItem ? VORN::RewardContentType::Item : VORN::RewardContentType::Skin, sent.ContentId,
          sent.ContentQuantity};
}

NewPlayer NewPlayer::Read(std::string_view text) {
  NewPlayer player;
  base::ForEachLine(text, "NewPlayer.txt", [&](const base::TextLine& line) {
    if (line.words[0] != "Honor") {
      std::ranges::copy(ReadGifts(line.text), std::back_inserter(player.gifts));
    } else if (line.words.size() == 3) {
      player.honorIds.push_back(base::RequireNumber<int64_t>(line.words[1]));
    } else {
      throw std::invalid_argument("an honor has an id and the quantity 1");
    }
  });
  return player;
}

}
