#pragma once

#include "core/Battle/Lockstep/Inputs.h"

namespace Battle {

// What a running battle asks of whoever shows it. What the scene does to the battle in return, and bots and
// the server's referee in its place, stands in BattleData: PresentFirstSummon and CreditDefeat.
class IBattleScene {
public:
  virtual ~IBattleScene() = default;

  // Sends what a player did to the hub.
  virtual void Call入力共有(const 入力& input) = 0;
  // Asks the hub how far the battle may run; the answer goes to BattleData::Harmonize.
  virtual void Call時刻合わせ() = 0;
  // A stamp that a scripted member of the tutorial sends.
  virtual void ReceiveStamp(int64_t userId, int64_t stampId) = 0;

  // A tick begins in which the battle moves. The pieces' animations go on at this speed.
  virtual void SetAnimatorSpeed(float) {}
  // The chain-skill button counts, once a frame in which the battle went on.
  virtual void CombinationSkillButtonTickUpdate() {}
  // An enemy got through, which ends the combo.
  virtual void ResetDestroyComboCount() {}
  // The own gauge as the screen shows it.
  virtual int32_t SkillGaugeCurrentValue() { return 0; }
};

}
