/*
 * Works out how far a unit has recovered, and turns the playing of a tactics card into an
 * operation in the input queue.
 */
#include "client/Scenes/Battle/Hud/CardData.h"

#include <limits>

#include "core/Battle/Lockstep/InputQueue.h"

namespace Battle::Data {

float UnitCard::RespawnElapsedTickRate() const {
  if (!Unit) return std::numeric_limits<float>::quiet_NaN();
  return float(Unit->RespawnElapsedTick) / float(Unit->RespawnNecessaryTick);
}

bool TacticalCard::Execute(int32_t x, int32_t y) {
  入力管理::Instance->入力確定.push_back(戦術カード操作(Id(), x, y));
  return true;
}

}
