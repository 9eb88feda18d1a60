#include "server/Possessions/Gift.h"

#include <sstream>

#include "base/Enum.h"
#include "base/TextLines.h"
#include "core/Master/MasterDataCollection.h"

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
