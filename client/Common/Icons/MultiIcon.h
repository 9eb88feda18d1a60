#pragma once

// A reward of any kind on its tile (parts/reward, at any size):
//
//   icon->SetDatum(base::EnumName(reward.ContentType), reward.ContentId);
//   icon->SetQuantity(reward.ContentQuantity);
//
// Its pictures lie in Bundles::ItemIcon, SkinIcon and CardIcon.

#include "client/Common/Icons/CurrencyIcon.h"
#include "client/Common/Icons/ItemIcon.h"

namespace Vorn {

class SkinIcon;

class MultiIcon : public engine::Component {
public:
  engine::Handle<engine::Object> getItemEffect;
  engine::Handle<ItemIcon> itemIcon;
  engine::Handle<SkinIcon> skinIcon;
  engine::Handle<CurrencyIcon> currencyIcon;
  // For cards, from rarity 3 up.
  std::vector<std::shared_ptr<engine::Sprite>> charaCardFrameImage;
  FIELDS(getItemEffect, itemIcon, skinIcon, currencyIcon, charaCardFrameImage)

  // The type is the name of a RewardContentType. One that has no picture shows nothing.
  void SetDatum(std::string_view contentType, int64_t contentId, ItemCallback itemCallback = nullptr,
                SkinCallback skinCallback = nullptr);
  void SetQuantity(int64_t quantity);
  void EnableTooltip() { itemIcon->EnableTooltip(); }
  // Marks the reward as just obtained.
  void ActiveGetEffect(bool isActive) { getItemEffect->SetActive(isActive); }

  // Null for a type without a picture.
  QuantityIcon* ShownIcon() const;

private:
  void ShowCard(int64_t uniqueCardId);

  // The item icon's own frames, while a card's frame stands among them.
  std::vector<std::shared_ptr<engine::Sprite>> itemFrames_;
};

// The reward of one day of a login bonus.
class LoginBonusIcon : public engine::Component {
public:
  engine::Handle<MultiIcon> multiIcon;
  FIELDS(multiIcon)

  void SetUp(std::string_view type, int64_t id) { multiIcon->SetDatum(type, id); }
};

}
