#pragma once

// What the cells of card lists show.

#include <memory>
#include <vector>

#include "client/Api/Cards/CardType.h"
#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

struct CardCellDatumBase {
  virtual ~CardCellDatumBase() = default;
  // The owned card and its rarity. A datum without a character card gives null and 1.
  virtual VORN::Ref<VORN::UserCardInfo> GetCard() const { return nullptr; }
  virtual int32_t GetRarity() const { return 1; }

  // The id of the owned card; in a cell that isn't the player's, the `uniqueCardId` of the card's family.
  int64_t Id = 0;
};

using CardCellDatum = std::shared_ptr<CardCellDatumBase>;
using CardCellData = std::vector<CardCellDatum>;

struct CharacterCardCellDatum : CardCellDatumBase {
  VORN::Ref<VORN::UserCardInfo> GetCard() const override { return UserCardInfo; }
  int32_t GetRarity() const override { return Rarity; }

  int32_t Rarity = 1;
  VORN::Ref<VORN::UserCardInfo> UserCardInfo = VORN::UserCardInfo{};
};

// A card that the deck editor offers.
struct CharacterCardCellDeckDatum : CardCellDatumBase {
  VORN::Ref<VORN::UserCardInfo> GetCard() const override { return userCardInfo; }
  int32_t GetRarity() const override { return Rarity; }

  const CharacterCardObzekt::Obzekt* master = nullptr;
  VORN::Ref<VORN::UserCardInfo> userCardInfo;
  CardType cardType = CardType::Short;
  int32_t Rarity = 1;
  bool organizationCheck = false;
};

struct TacticsCardCellDatum : CardCellDatumBase {};

// One CharacterCardCellDatum for each card, in their order. A card without a row is logged and left out.
CardCellData
ConvertToCharacterCardCellDataByUserCards(const std::vector<VORN::Ref<VORN::UserCardInfo>>& cards);

}
