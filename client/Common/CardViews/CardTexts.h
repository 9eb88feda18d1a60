#pragma once

#include "core/Battle/Pieces/Piece.h"
#include "core/Master/Cards.h"

namespace Vorn {

// None for a role that names no class.
inline Battle::Piece::ClassType ClassOf(const CharacterCardObzekt::Obzekt& row) {
  return base::ParseEnum<Battle::Piece::ClassType>(row.role).value_or(Battle::Piece::ClassType::None);
}

// "+2"; empty for a card that was never awakened.
inline std::string AwakeText(int32_t awakeCount) {
  return awakeCount >= 1 ? "+" + std::to_string(awakeCount) : "";
}

}
