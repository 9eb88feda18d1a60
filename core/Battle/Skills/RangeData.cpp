/*
 * Turns a range row into search settings, keeping the offsets in the order of the text because the
 * search follows it.
 */
#include "core/Battle/Skills/RangeData.h"

#include "base/Log.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "core/Battle/Found.h"
#include "core/Battle/Texts.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::optional<RangeData> RangeData::Read(int64_t id) {
  auto* row = Found(Vorn::MasterDataCollection::FindRangeData(id), "RangeDataObzekt", id);
  if (!row) return std::nullopt;
  return RangeData{ToEnum<SearchFilterType>(row->pickType), row->pickCount,
                   SpritRelativeZones(row->relativeZones)};
}

std::vector<Coord> RangeData::SpritRelativeZones(const base::Text& text) {
  std::vector<Coord> zones;
  for (auto& entry : base::Split(text, "_")) {
    auto parts = base::Split(entry, ",");
    // An entry with fewer than two parts is passed over silently, one with an unreadable number is
    // logged, and the others still count. Parts after the second are ignored.
    if (parts.size() < 2) continue;
    auto x = base::ParseNumber<int32_t>(parts[0]), y = base::ParseNumber<int32_t>(parts[1]);
    if (x && y)
      zones.push_back({*x, *y});
    else
      base::Log::Error("AttackRangeDataMaster:数値にパースできなかった。");
  }
  return zones;
}

}
