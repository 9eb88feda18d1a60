#include "client/Common/Icons/MultiIcon.h"

#include <algorithm>

#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

// Money and skins have no rarity; each has the tile that its picture looks best on.
struct Currency {
  std::string_view contentType, sprite;
  int32_t tile;
};
constexpr Currency Currencies[] = {
    {"Gem", "item-stone", 4}, {"Gold", "item-coin", 3}, {"GachaGem", "item-ring", 4}};
constexpr int32_t SkinTile = 5;

}

void MultiIcon::SetDatum(const base::Text& contentType, int64_t contentId) {
  icon->Owner().SetActive(false);
  icon->SetQuantity("");
  if (contentType == "Item") return ShowItem(contentId);
  if (contentType == "CharacterCard") return ShowCard(contentId);
  if (contentType == "Skin") return ShowSkin(contentId);
  auto currency = std::ranges::find(Currencies, std::string_view(contentType), &Currency::contentType);
  if (currency == std::end(Currencies)) return base::Log::Error("Not Support ContentType => " + contentType);
  Show(engine::Bundle::BuiltIn().FindSprite(currency->sprite), currency->tile);
}

void MultiIcon::Show(std::shared_ptr<engine::Sprite> picture, int32_t rarity) {
  icon->SetImage(std::move(picture));
  icon->SetFrame(rarity);
  icon->Owner().SetActive(true);
}

void MultiIcon::ShowItem(int64_t itemId) {
  auto* item = MasterDataCollection::FindItem(itemId);
  if (item) Show(ResourcesLoader::LoadItemIcon(item->imageId), item->rarity);
}

// A card is shown by the item that makes its face a player's icon.
void MultiIcon::ShowCard(int64_t uniqueCardId) {
  auto* card = MasterDataCollection::CharacterCardBaceByUniqueCard(uniqueCardId);
  auto* face = card ? MasterDataCollection::FindItem(card->iconId) : nullptr;
  if (face) Show(ResourcesLoader::LoadItemIcon(face->imageId), card->rarity);
}

void MultiIcon::ShowSkin(int64_t skinId) {
  auto* skin = MasterDataCollection::FindSkin(skinId);
  if (skin) Show(ResourcesLoader::LoadSkinIcon(skin->imageId), SkinTile);
}

}
