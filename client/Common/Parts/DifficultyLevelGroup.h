#pragma once

#include <vector>

#include "engine/Controls/Toggle.h"

namespace Vorn {

// One mark of a difficulty, lit or dark.
class DifficultyLevel : public engine::Component {
public:
  engine::Handle<engine::Toggle> level;
  FIELDS(level)

  void Enable() { level->SetOn(true); }
  void Disable() { level->SetOn(false); }
};

// A row of marks, of which as many are lit as the level says (parts/difficulty).
class DifficultyLevelGroup : public engine::Component {
public:
  std::vector<engine::Handle<DifficultyLevel>> levels;
  FIELDS(levels)

  void SetLevel(int32_t level) {
    for (auto& mark : levels) level-- > 0 ? mark->Enable() : mark->Disable();
  }
};

}
