#pragma once

#include "client/Common/Icons/CountedIcon.h"

namespace Vorn {

// A reward of whatever kind: an item, a card, a skin, or money.
class MultiIcon : public engine::Component {
public:
  engine::Handle<CountedIcon> icon;
  FIELDS(icon)

  // The type is the name of a RewardContentType. One that has no picture shows nothing.
  void SetDatum(const base::Text& contentType, int64_t contentId);
  void SetQuantity(int64_t quantity) { icon->SetQuantity(std::to_string(quantity)); }

private:
  void Show(std::shared_ptr<engine::Sprite> picture, int32_t rarity);
  void ShowItem(int64_t itemId);
  void ShowCard(int64_t uniqueCardId);
  void ShowSkin(int64_t skinId);
};

}
