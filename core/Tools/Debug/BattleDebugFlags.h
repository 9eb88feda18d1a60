#pragma once

namespace Vorn {

// What a developer switches on the debug panel to try battles. Kept until the program ends.
struct BattleDebugFlags {
  static BattleDebugFlags& Instance() {
    static BattleDebugFlags flags;
    return flags;
  }

  // Invincible.
  bool 無敵フラグ = false;
  // Enemies at random.
  bool 敵ランダムフラグ = false;
  // Everything for free.
  bool コスト無限フラグ = false;
  // The battle goes on when life runs out.
  bool 終わらないゲームフラグ = false;
};

}
