#pragma once

#include "client/Scenes/Battle/CutIns/FilmedFigure.h"

namespace engine {
class Effect;
}

namespace Battle::UI {

// The alarm before a boss wave, with the boss and its name. It takes no taps and delays nothing.
class BossWarning : public FilmedFigure {
public:
  engine::Handle<engine::Effect> effect;
  BASE(FilmedFigure)
  FIELDS(effect)

  // Nothing happens in a wave without a boss.
  void Play();
};

}
