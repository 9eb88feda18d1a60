#include "client/Common/Debug/DebugPanelOptions.h"

#include "core/Battle/BattleData.h"

namespace Vorn {

using Battle::BattleData;

DebugPanelOptions& DebugPanelOptions::Instance() {
  static DebugPanelOptions instance;
  return instance;
}

void DebugPanelOptions::BattleTimerStop() {
  if (auto* battle = BattleData::Writable()) battle->BattleTimer.TimerStop();
}
void DebugPanelOptions::BattleTimerStart() {
  if (auto* battle = BattleData::Writable()) battle->BattleTimer.TimerStart();
}
void DebugPanelOptions::ShowMultiReceiveCmdLog() {
  if (ToggleShowMultiLog) ToggleShowMultiLog();
}

std::vector<DebugEntry> DebugPanelOptions::Entries() {
  return {
      {BattleCategory, "無敵", &Battle無敵},
      {BattleCategory, "敵ランダム（仮）", &Battle敵ランダム},
      {BattleCategory, "コスト無限", &Battleコスト無限},
      {BattleCategory, "ライフ減っても終わらない", &Battle無限},
      {BattleCategory, "TimerStop", [this] { BattleTimerStop(); }},
      {BattleCategory, "TimerStart", [this] { BattleTimerStart(); }},
      {BattleCategory, "マルチコマンド受信ログ表示", [this] { ShowMultiReceiveCmdLog(); }},
      {ZoneCategory, "X", &ZoneX},
      {ZoneCategory, "Y", &ZoneY},
  };
}

}
