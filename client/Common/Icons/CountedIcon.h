#pragma once

#include "client/Common/Icons/IconBase.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A thing on its tile, and how many of it there are.
class CountedIcon : public IconBase {
public:
  engine::Handle<engine::Image> frameImage;
  engine::Handle<engine::Label> quantity;
  BASE(IconBase)
  FIELDS(frameImage, quantity)

  // An empty text hides the number.
  void SetQuantity(const base::Text& text) {
    quantity->Owner().SetActive(!text.empty());
    quantity->SetText(text);
  }
  // From 1 to 5; whatever else gets the plainest tile.
  void SetFrame(int32_t rarity) {
    auto& bundle = engine::Bundle::BuiltIn();
    auto tile = bundle.FindSprite("tile-" + std::to_string(rarity));
    frameImage->SetSprite(tile ? tile : bundle.FindSprite("tile-1"));
  }
};

}
