#pragma once

// Plays a score: every note from its recipe, every part through its own effects, all of them in one room.
//
// A piece that loops plays its first bars once more behind its end. There every tail sounds as it does at the
// place where the loop begins, so the game can jump back without anybody hearing it.

#include <optional>

#include "tools/sound/Recipe.h"
#include "tools/sound/Score.h"

namespace sound {

struct Piece {
  Wave wave;
  // Where it goes on from its end, as a sample; none when it plays once.
  std::optional<std::size_t> loopStart;
};

class Orchestra {
public:
  explicit Orchestra(const RecipeBook& instruments) : instruments_(instruments) {}
  Piece Play(const Score& score) const;

private:
  const RecipeBook& instruments_;
};

}
