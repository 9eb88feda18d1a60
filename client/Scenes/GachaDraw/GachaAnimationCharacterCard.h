#pragma once

#include <memory>

#include "base/Text.h"

namespace engine {
struct Sprite;
}

namespace Vorn {

// One card of the draw's show.
struct GachaAnimationCharacterCard {
  // In the table of character cards.
  int64_t id = 0;
  // The real rarity, and the one that is shown first.
  int32_t rarity = 0, oldRarity = 0;
  base::Text name, text, className;
  std::shared_ptr<engine::Sprite> classIcon;
  base::Text alignmentName;
  std::shared_ptr<engine::Sprite> alignmentMark;
  bool noised = false;
};

// What the line-up of face-down cards shows of one.
struct ResultCharacterCard {
  int32_t rarity = 0;
  bool noised = false;
};

}
