/*
 * Picks the sprite for a reward from its type name. Gems, gold and gacha gems use sprites set on
 * the icon, and other types are looked up by id through ContentUtility.
 */
#include "client/Common/Icons/RewardItemIcon.h"

#include "client/Api/Shop/ShopDatum.h"
#include "client/Common/Icons/ContentUtility.h"

namespace Vorn {

std::shared_ptr<engine::Sprite> RewardItemIcon::ConvertRewardSprite(int64_t id, std::string_view type) const {
  if (ContentUtility::IsGem(type)) return gemSprite;
  if (ContentUtility::IsGold(type)) return goldSprite;
  if (ContentUtility::IsGachaGem(type)) return gachaSprite;
  return ContentUtility::GetContentSprite(type, id);
}

std::shared_ptr<engine::Sprite>
ShopLineupItemIcon::ConvertRewardSprite(const ShopLineupInnerItemDatum& datum) const {
  auto type = base::EnumName(datum.ContentType);
  // Returning null here keeps the lookup by id from running for skins.
  return ContentUtility::IsSkin(type) ? nullptr : RewardItemIcon::ConvertRewardSprite(datum.ContentId, type);
}

}
