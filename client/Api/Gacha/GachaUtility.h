#pragma once

// The three things that pay for a draw, by the names that the server gives them: "Item", "GachaGem" (蒼環石)
// and "Gem" (煌貨). Of any other type the player owns nothing, and it has no name.

#include <cstdint>
#include <optional>

#include "base/Enum.h"
#include "base/Text.h"

namespace Vorn {

struct GachaUtility {
  MEMBER_ENUM(GachaResouce, Item, GachaGem, Gem)

  static std::optional<GachaResouce> ParseResource(const base::Text& type);
  // The smaller one is spent first; 0 for an unknown type.
  static int32_t GetResourcePriority(const base::Text& type);
  // `id` matters for items only.
  static int64_t GetResourcePossessionCount(const base::Text& type, int64_t id);
  static base::Text GetResourceName(const base::Text& type, int64_t id);
  // Caches what a draw has left. Premium stones are not written here.
  static void UpdateResourcePossessionCount(const base::Text& type, int64_t id, int64_t count);

  // The player stands at the tutorial's draw.
  static bool IsTutorial();
};

}
