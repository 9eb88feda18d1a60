#pragma once

#include <memory>

#include "base/Text.h"
#include "engine/Draw/Sprite.h"

namespace Vorn {

// Rewards and prices name their kind by a content type: "Item", "Skin", "Gem" and so on. Case counts.
struct ContentUtility {
  static constexpr std::string_view ItemContentType = "Item", SkinContentType = "Skin",
                                    GemContentType = "Gem", GoldContentType = "Gold",
                                    GachaGemContentType = "GachaGem",
                                    CharacterCardContentType = "CharacterCard";

  static bool IsItem(std::string_view type) { return type == ItemContentType; }
  static bool IsSkin(std::string_view type) { return type == SkinContentType; }
  static bool IsGem(std::string_view type) { return type == GemContentType; }
  static bool IsGold(std::string_view type) { return type == GoldContentType; }
  static bool IsGachaGem(std::string_view type) { return type == GachaGemContentType; }
  static bool IsCharacterCard(std::string_view type) { return type == CharacterCardContentType; }
  static bool IsCurrency(std::string_view type) { return IsGem(type) || IsGold(type) || IsGachaGem(type); }

  // "???" for what has no name.
  static base::Text GetContentName(std::string_view contentType, int64_t contentId);
  // Of an item or a skin; null for all else.
  static std::shared_ptr<engine::Sprite> GetContentSprite(std::string_view contentType, int64_t contentId);
};

}
