#pragma once

// How far an attack, a block or a skill reaches: the zones around a piece, and which of those who stand there
// are meant. The order of the zones is the order of the search.

#include <optional>
#include <vector>

#include "base/Enum.h"
#include "base/Text.h"
#include "core/Battle/Field/Place.h"

namespace Battle {

ENUM(SearchFilterType, None, Piece, Enemy, Enemy_Walk, Enemy_Flay, Player, Unit, Tactical)

struct RangeData {
  SearchFilterType PickType = SearchFilterType::None;
  // No more targets than that.
  int32_t PickCount = 0;
  // Offsets as a piece sees them that faces up.
  std::vector<Coord> RelativeZones;

  static std::optional<RangeData> Read(int64_t id);
  // "0,1_0,2": entries without two whole numbers are left out.
  static std::vector<Coord> SpritRelativeZones(const base::Text& text);
};

}
