/*
 * Shows a reward by switching on one of three child icons according to its content type and
 * filling it. SetQuantity finds its target by which child is active, and SetDatum blanks the
 * number, so SetDatum must come first. EnableTooltip must follow it too, since filling an item
 * resets the tooltip flag.
 */
#include "client/Common/Icons/MultiIcon.h"

#include <utility>

#include "base/Log.h"
#include "client/Common/Icons/ContentUtility.h"
#include "client/Common/Icons/SkinIcon.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

void MultiIcon::SetDatum(std::string_view contentType, int64_t contentId, ItemCallback itemCallback,
                         SkinCallback skinCallback) {
  using Content = ContentUtility;
  // Puts back the frames that an earlier card replaced, before anything new is drawn. The exchange
  // empties the saved list, so this happens once for each card.
  if (!itemFrames_.empty()) itemIcon->GetFrameImage().SetFrame(std::exchange(itemFrames_, {}));
  itemIcon->Owner().SetActive(Content::IsItem(contentType) || Content::IsCharacterCard(contentType));
  skinIcon->Owner().SetActive(Content::IsSkin(contentType));
  currencyIcon->Owner().SetActive(Content::IsCurrency(contentType));
  if (Content::IsItem(contentType)) {
    if (auto* row = MasterDataCollection::FindItem(contentId))
      itemIcon->Setup(row, false, "", std::move(itemCallback));
  } else if (Content::IsSkin(contentType)) {
    skinIcon->SetDatum(MasterDataCollection::FindSkin(contentId), "", false, std::move(skinCallback));
  } else if (Content::IsCurrency(contentType)) {
    currencyIcon->SetUp(contentType);
    currencyIcon->SetQuantity("");
  } else if (Content::IsCharacterCard(contentType)) {
    ShowCard(contentId);
  } else {
    base::Log::Warn("Not Support ContentType => " + std::string(contentType));
  }
}

// A card is shown by the item that makes its face a player's icon.
void MultiIcon::ShowCard(int64_t uniqueCardId) {
  auto* card = CharacterCardUtility::FindFirstStage(uniqueCardId);
  auto* face = card ? MasterDataCollection::FindItem(card->iconId) : nullptr;
  if (!face) return;
  constexpr int32_t LowestRarity = 3;
  // Rarity 3 takes entry 0 and rarity 5 entry 2. A rarity below 3 wraps to a huge index and keeps
  // the item's frames.
  if (auto index = std::size_t(card->rarity - LowestRarity); index < charaCardFrameImage.size()) {
    itemFrames_ = itemIcon->GetFrameImage().frameSprites;
    // Must come before SetupCopy, which picks the frame at position card->rarity.
    itemIcon->GetFrameImage().SetFrame(charaCardFrameImage[index], card->rarity);
  }
  // The tile and stars follow the card's rarity, not that of the face item.
  itemIcon->SetupCopy(*face, card->rarity);
}

QuantityIcon* MultiIcon::ShownIcon() const {
  for (QuantityIcon* icon :
       std::initializer_list<QuantityIcon*>{itemIcon.Get(), skinIcon.Get(), currencyIcon.Get()}) {
    if (icon->Owner().ActiveSelf()) return icon;
  }
  return nullptr;
}

void MultiIcon::SetQuantity(int64_t quantity) {
  if (auto* icon = ShownIcon()) icon->SetQuantity(std::to_string(quantity));
}

}
