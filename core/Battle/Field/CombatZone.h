#pragma once

#include <memory>
#include <ranges>

#include "core/Battle/Field/Zone.h"
#include "core/Master/Grids.h"

namespace Battle {

class FixedBoss;

// The cells of a grid text row by row, no more than the size asks for; rows may be short.
std::vector<std::string> SplitSectionPlacement(std::string_view text, int32_t sizeX, int32_t sizeY);

// The field of one wave.
class CombatZone {
public:
  // Only the developers' panel shows and changes these; no field is built from them.
  static inline int32_t DefaultSizeX = 5, DefaultSizeY = 7;

  int32_t SizeX = 0, SizeY = 0;

  static std::unique_ptr<CombatZone> Read(int64_t id);
  // Has no zones when the row's texts are too short.
  explicit CombatZone(const CombatZoneObzekt::Obzekt& row);

  // Row by row.
  const std::vector<Zone>& Zones() const { return zones; }
  // None outside the grid.
  Zone* GetZone(Coord zone) {
    if (zone.x < 0 || zone.y < 0 || zone.x >= SizeX || zone.y >= SizeY || zones.empty()) return nullptr;
    return &zones[std::size_t(zone.x + zone.y * SizeX)];
  }
  const Zone* GetZone(Coord zone) const { return const_cast<CombatZone*>(this)->GetZone(zone); }

  // Those of a fixed boss's group, row by row.
  auto GetZones(Zone::GroupType groupType) {
    return std::views::filter(zones, [groupType](const Zone& zone) { return zone.Group == groupType; });
  }

  // Gives the zones the groups of a fixed boss. False, and nothing changes, when it has too few.
  bool SetBossStrongpoint(const FixedBoss& fixedBoss);
  void SetZoneMapChipMaterialName(const base::Text& name);

private:
  std::vector<Zone> zones;
};

}
