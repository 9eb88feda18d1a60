#pragma once

#include "client/Common/Icons/IconBase.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

struct ShopLineupInnerItemDatum;

// The bare picture of a reward, without tile or number (parts/reward-picture).
class RewardItemIcon : public IconBase {
public:
  std::shared_ptr<engine::Sprite> gemSprite, goldSprite, gachaSprite;
  BASE(IconBase)
  FIELDS(gemSprite, goldSprite, gachaSprite)

  using IconBase::SetImage;
  void SetImage(const VORN::RewardInfo& info) { SetImage(info.ContentId, base::EnumName(info.ContentType)); }
  void SetImage(int64_t id, std::string_view type) { SetImage(ConvertRewardSprite(id, type)); }
  std::shared_ptr<engine::Sprite> ConvertRewardSprite(int64_t id, std::string_view type) const;
};

// The same for what a shop's offer holds. Skins have no picture here.
class ShopLineupItemIcon : public RewardItemIcon {
public:
  BASE(RewardItemIcon)

  using RewardItemIcon::SetImage;
  void SetImage(const ShopLineupInnerItemDatum& datum) { SetImage(ConvertRewardSprite(datum)); }
  std::shared_ptr<engine::Sprite> ConvertRewardSprite(const ShopLineupInnerItemDatum& datum) const;
};

}
