/*
 * Builds the grid of zones from two table texts, one for the tiles and one for the placements.
 * Both are cut into cells row by row, and zones are made only if both texts fill the whole grid. A
 * fixed boss then lays its groups over the same zones by the same index, so the order of the cells
 * must stay the same everywhere.
 */
#include "core/Battle/Field/CombatZone.h"

#include "base/Format.h"
#include "base/Log.h"
#include "base/Utf.h"
#include "core/Battle/Pieces/FixedBoss.h"
#include "core/Battle/Texts.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::vector<std::string> SplitSectionPlacement(std::string_view text, int32_t sizeX, int32_t sizeY) {
  std::vector<std::string> cells;
  auto rows = base::Split(text, "/");
  for (std::size_t y = 0; y < rows.size() && int64_t(y) < sizeY; ++y) {
    // Surplus rows and cells are dropped, but a short row isn't padded, so the cells after it move
    // forward.
    auto row = base::Split(rows[y], ",");
    for (std::size_t x = 0; x < row.size() && int64_t(x) < sizeX; ++x) cells.push_back(row[x]);
  }
  return cells;
}

std::unique_ptr<CombatZone> CombatZone::Read(int64_t id) {
  auto* row = Vorn::MasterDataCollection::FindCombatZone(id);
  return row ? std::make_unique<CombatZone>(*row) : nullptr;
}

CombatZone::CombatZone(const CombatZoneObzekt::Obzekt& row) : SizeX(row.sizeX), SizeY(row.sizeY) {
  auto sections = SplitSectionPlacement(row.zone, SizeX, SizeY);
  auto placements = SplitSectionPlacement(row.placementData, SizeX, SizeY);
  int64_t size = int64_t(SizeX) * SizeY;
  // No row yields more than SizeX cells, so reaching the full size proves that no row was short
  // and that index i is the right cell. On failure zones stays empty, which Wave::Read reports as
  // a failed read.
  if (int64_t(sections.size()) < size || int64_t(placements.size()) < size) {
    base::Log::Error(
        base::Format("セクションの情報量が足りない。SizeX * SizeY:{0} sectionPlacement.Length:{1} "
                     "unitPlacement.Length:{2}",
                     size, sections.size(), placements.size()));
    return;
  }
  for (std::size_t i = 0; int64_t(i) < size; ++i) {
    // With SizeX 5, index 12 becomes column 2, row 2, which is the inverse of the index in
    // GetZone.
    zones.emplace_back(int32_t(i) % SizeX, int32_t(i) / SizeX, sections[i], placements[i]);
  }
}

bool CombatZone::SetBossStrongpoint(const FixedBoss& fixedBoss) {
  // Checked before the loop so that a failure leaves no zone changed; surplus entries are ignored.
  if (fixedBoss.ZoneData.size() < zones.size()) {
    base::Log::Error(
        base::Format("セクションの情報量が足りない。zones.Length:{0} spineBoss.ZoneData.Length:{1}",
                     zones.size(), fixedBoss.ZoneData.size()));
    return false;
  }
  for (std::size_t i = 0; i < zones.size(); ++i) {
    zones[i].SetZoneGroup(ToEnum<Zone::GroupType>(fixedBoss.ZoneData[i], Zone::GroupType::N));
  }
  return true;
}

void CombatZone::SetZoneMapChipMaterialName(const base::Text& name) {
  for (auto& zone : zones) zone.SetZoneMapChipMaterialName(name);
}

}
