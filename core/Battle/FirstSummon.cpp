/*
 * Counts the ticks of a halt and ends it on the forty-sixth.
 */
#include "core/Battle/FirstSummon.h"

#include "core/Battle/BattleData.h"

namespace Battle {

void FirstSummon::EndUpdate() {
  ++summonFreezeCount;
  if (!IsEndFirstSummon()) return;
  IsStart = false;
  battle_.TutorialBattleData.OnFirstSummonEnd();
}

}
