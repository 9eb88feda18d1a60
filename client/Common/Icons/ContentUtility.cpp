/*
 * Turns a content type and id into a name or a picture to show. Items and skins are looked up in
 * the master data by id, while the currencies have fixed names and ignore the id. Neither method
 * logs a failed lookup: the caller gets the placeholder name or a null sprite.
 */
#include "client/Common/Icons/ContentUtility.h"

#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

base::Text ContentUtility::GetContentName(std::string_view contentType, int64_t contentId) {
  if (IsGold(contentType)) return "コイン";
  if (IsGachaGem(contentType)) return "蒼環石";
  if (IsGem(contentType)) return "煌貨";
  // An unknown id gives null here, fails the skin test too, and ends at the placeholder.
  if (auto* item = IsItem(contentType) ? MasterDataCollection::FindItem(contentId) : nullptr)
    return item->name;
  if (auto* skin = IsSkin(contentType) ? MasterDataCollection::FindSkin(contentId) : nullptr)
    return skin->name;
  return "???";
}

std::shared_ptr<engine::Sprite> ContentUtility::GetContentSprite(std::string_view contentType,
                                                                 int64_t contentId) {
  if (auto* item = IsItem(contentType) ? MasterDataCollection::FindItem(contentId) : nullptr) {
    return ResourcesLoader::LoadItemIcon(item->imageId);
  }
  // Currencies and cards reach this point and get null.
  auto* skin = IsSkin(contentType) ? MasterDataCollection::FindSkin(contentId) : nullptr;
  return skin ? ResourcesLoader::LoadSkinIcon(skin->imageId) : nullptr;
}

}
