#pragma once

#include "core/Battle/Pieces/Piece.h"

namespace Battle {

// One cell of the field, with the pieces on it in the order in which they came.
class Zone {
public:
  // No zone, the enemies' start, the players' edge, road (short range), roof (long range).
  MEMBER_ENUM(SectionType, N, S, E, A, B)
  // A is the strongpoint of a fixed boss.
  MEMBER_ENUM(GroupType, N, A, B)
  // How well a unit scores from here.
  MEMBER_ENUM(ScoreType, None, Nice, Cool, Amazing)

  int32_t Coord = 0; // both coordinates in one number
  int32_t X = 0, Y = 0;
  Battle::Pieces<Piece> Pieces;
  SectionType Type = SectionType::N;
  GroupType Group = GroupType::N;
  ScoreType Score = ScoreType::None;
  Piece::DirectionType ZoneDirectionType = Piece::DirectionType::Up; // of the tile
  bool IsAllowSummon = false;
  bool IsBossStrongpoint = false;
  Piece::DirectionType UnitDirectionType = Piece::DirectionType::Up; // of units summoned here
  float UnitPositionY = 0;
  base::Text MapChipMaterialName = "13501001";
  base::Text PrefabNo = "01";
  float StaminaRecoveryRate = 1;

  // From the cells of the tables, such as "A┐" and "F_C".
  Zone(int32_t x, int32_t y, std::string_view section, std::string_view placement);

  // From -128 to 127 each.
  static constexpr int32_t ConvertCoord(int32_t x, int32_t y) { return (x + 128) * 256 + y + 128; }
  static constexpr Battle::Coord ConvertXY(int32_t coord) {
    return {(coord >> 8) - 128, (coord & 0xFF) - 128};
  }
  static constexpr Vector2 ToVector2(Battle::Coord zone) {
    return {float(zone.x) + 0.5f, float(zone.y) + 0.5f};
  }

  void Attach(Piece& piece) { Pieces.push_back(&piece); }
  bool Detach(Piece& piece);
  bool Holds(Piece::Type type) const;
  void SetZoneGroup(GroupType group) { Group = group, IsBossStrongpoint = group == GroupType::A; }
  void SetZoneMapChipMaterialName(const base::Text& name) {
    MapChipMaterialName = name.empty() ? base::Text("Asphalt_01") : name;
  }
  // One of five looks, "01" to "05". Each client may see another one.
  static base::Text GetRandomMap();
};

}
