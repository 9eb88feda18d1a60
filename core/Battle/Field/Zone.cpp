/*
 * Turns the two table cells of a zone into its tile, its summoning rules and its score, and looks
 * after the pieces on it. The section cell decides type, direction and look; the placement cell
 * decides whether units may be summoned, which way they then face and how they score. A cell that
 * matches nothing leaves the defaults of the header in place.
 */
#include "core/Battle/Field/Zone.h"

#include <algorithm>

#include "base/Random.h"
#include "base/Utf.h"

namespace Battle {

namespace {

// What the cells of a zone text mean.
struct Section {
  std::string_view key;
  Zone::SectionType type;
  Piece::DirectionType direction;
};

// B1 and B2 are not listed, because they also set a height and a fixed look in the constructor.
// The keys must match the cell text exactly.
constexpr Section sections[] = {
    {"S↑", Zone::SectionType::S, Piece::DirectionType::Up},
    {"S→", Zone::SectionType::S, Piece::DirectionType::Right},
    {"S↓", Zone::SectionType::S, Piece::DirectionType::Down},
    {"S←", Zone::SectionType::S, Piece::DirectionType::Left},
    {"E", Zone::SectionType::E, Piece::DirectionType::Up},
    {"A│", Zone::SectionType::A, Piece::DirectionType::Up},
    {"A┘", Zone::SectionType::A, Piece::DirectionType::Up},
    {"A┼", Zone::SectionType::A, Piece::DirectionType::Up},
    {"A┴", Zone::SectionType::A, Piece::DirectionType::Up},
    {"A1", Zone::SectionType::A, Piece::DirectionType::Up},
    {"A2", Zone::SectionType::A, Piece::DirectionType::Up},
    {"A─", Zone::SectionType::A, Piece::DirectionType::Right},
    {"A├", Zone::SectionType::A, Piece::DirectionType::Right},
    {"A└", Zone::SectionType::A, Piece::DirectionType::Right},
    {"A┌", Zone::SectionType::A, Piece::DirectionType::Down},
    {"A┬", Zone::SectionType::A, Piece::DirectionType::Down},
    {"A┐", Zone::SectionType::A, Piece::DirectionType::Left},
    {"A┤", Zone::SectionType::A, Piece::DirectionType::Left},
};

}

// Coord packs both numbers: (2, 3) becomes 130 * 256 + 131 = 33411, which ConvertXY takes apart
// again.
Zone::Zone(int32_t x, int32_t y, std::string_view section, std::string_view placement)
    : Coord(ConvertCoord(x, y)), X(x), Y(y) {
  Pieces.reserve(16);
  if (section == "B1" || section == "B2") {
    Type = SectionType::B;
    UnitPositionY = section == "B1" ? 0.5f : 0.25f;
    PrefabNo = section == "B1" ? "06" : "07";
  } else if (auto found = std::ranges::find(sections, section, &Section::key); found != std::end(sections)) {
    Type = found->type;
    ZoneDirectionType = found->direction;
    PrefabNo = GetRandomMap();
  }

  // An arrow allows a summoning too, and turns the unit.
  constexpr std::string_view arrows[] = {"↑", "→", "↓", "←"};
  // "F_C" allows a summoning and scores Cool, while "→" allows one, turns the unit right and
  // leaves the score at None.
  auto parts = base::Split(placement, "_");
  IsAllowSummon = parts[0] == "F" || parts[0] == "B" || parts[0] == "T";
  if (auto arrow = std::ranges::find(arrows, parts[0]); arrow != std::end(arrows)) {
    IsAllowSummon = true;
    // The position in arrows is cast straight to the enum, so the arrows must stay in the order of
    // its values.
    UnitDirectionType = Piece::DirectionType(arrow - std::begin(arrows));
  }
  if (parts.size() < 2) return;
  if (parts[1] == "N") Score = ScoreType::Nice;
  if (parts[1] == "C") Score = ScoreType::Cool;
  if (parts[1] == "A") Score = ScoreType::Amazing;
}

// Looks for the piece by address and takes out one entry. Attach doesn't look for duplicates, so a
// piece must be attached only once.
bool Zone::Detach(Piece& piece) {
  auto place = std::ranges::find(Pieces, &piece);
  if (place == Pieces.end()) return false;
  Pieces.erase(place);
  return true;
}

bool Zone::Holds(Piece::Type type) const {
  return std::ranges::any_of(Pieces, [type](auto* piece) { return piece->PieceType == type; });
}

// The look may differ between clients, so nothing that decides the battle may depend on PrefabNo.
// The leading zero fits one digit only.
base::Text Zone::GetRandomMap() { return "0" + std::to_string(base::Random::Between(1, 6)); }

}
