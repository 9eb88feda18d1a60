#pragma once

// What a developer may switch while the game runs: how battles go easier, how large a field is, the battle's
// clock. The debug panel lists what stands in Entries. Nothing of it is kept.

#include <functional>
#include <string_view>
#include <variant>
#include <vector>

#include "core/Battle/Field/CombatZone.h"
#include "core/Tools/Debug/BattleDebugFlags.h"

namespace Vorn {

// A truth, a number, or something to do.
struct DebugEntry {
  std::string_view category, name;
  std::variant<bool*, int32_t*, std::function<void()>> option;
};

class DebugPanelOptions {
public:
  static constexpr std::string_view BattleCategory = "バトル", ZoneCategory = "バトル/領域";

  static DebugPanelOptions& Instance();

  bool& Battle無敵 = BattleDebugFlags::Instance().無敵フラグ;
  bool& Battle敵ランダム = BattleDebugFlags::Instance().敵ランダムフラグ;
  bool& Battleコスト無限 = BattleDebugFlags::Instance().コスト無限フラグ;
  bool& Battle無限 = BattleDebugFlags::Instance().終わらないゲームフラグ;
  int32_t& ZoneX = Battle::CombatZone::DefaultSizeX;
  int32_t& ZoneY = Battle::CombatZone::DefaultSizeY;

  // Without a battle these do nothing.
  void BattleTimerStop();
  void BattleTimerStart();
  // Shows or hides the commands that the other players sent.
  void ShowMultiReceiveCmdLog();
  // How that is done: the battle's screen says so while it is open.
  std::function<void()> ToggleShowMultiLog;

  // Category by category.
  std::vector<DebugEntry> Entries();

private:
  DebugPanelOptions() = default;
};

}
