#pragma once

// What the device remembers for the player, in four files. A member that a file lacks keeps its default.

#include <string_view>

#include "base/Dictionary.h"
#include "base/Enum.h"
#include "core/State/SaveFile.h"

namespace Vorn {

struct SystemSetting : SaveFile<SystemSetting> {
  static constexpr SaveFileInfo Info{"settings.png", "Setting"};

  // Volumes go from 0 to 1.
  float BGMVolume = 1;
  bool isPlayBGM = true;
  float SEVolume = 0.5f;
  bool isPlaySE = true;
  float VoiceVolume = 0.75f;
  bool isPlayVoice = true;
  bool LocalNotificationSetting = true;
  PROPERTIES(BGMVolume, isPlayBGM, SEVolume, isPlaySE, VoiceVolume, isPlayVoice, LocalNotificationSetting)
  BEITABLE()
};

struct BattleSetting : SaveFile<BattleSetting> {
  static constexpr SaveFileInfo Info{"btl_settings.png", "BtlSetting"};
  MEMBER_ENUM(SpeedType, x1, x2, x4)

  SpeedType ManualSpeed = SpeedType::x1;
  // Of replays.
  SpeedType LogSpeed = SpeedType::x1;
  PROPERTIES(ManualSpeed, LogSpeed)
  BEITABLE()

  static float TypeToFloat(SpeedType type) {
    return type == SpeedType::x2 ? 2 : type == SpeedType::x4 ? 4 : 1;
  }
};

struct VoiceIdSetting : SaveFile<VoiceIdSetting> {
  static constexpr SaveFileInfo Info{"voiceid.png", "VoiceId"};

  // The characters who may be heard on the title.
  base::List<int64_t> VoiceIdList = base::List<int64_t>::Empty();
  FIELDS(VoiceIdList)
  BEITABLE()
};

struct GameSaveDatum : SaveFile<GameSaveDatum> {
  static constexpr SaveFileInfo Info{"client_data.png", "GamesDatums"};
  MEMBER_ENUM(ECardListSort, Rarity, Cost, Level, Attack, PhysicalDefense, ForceDefense, AttackSpeed,
              ResurrectionTime, BlockCount)

  int32_t LastUseDeckIndex = 0;
  // Times are Unix seconds: when a list was last looked at, and up to when a circle's or a player's messages
  // have been read.
  int64_t TimeToCheckCircleChatList = 0;
  base::Dictionary<int64_t, int64_t> TimeToReadCircleChats = base::Dictionary<int64_t, int64_t>::Empty();
  int64_t TimeToCheckDMList = 0;
  base::Dictionary<base::Text, int64_t> TimeToReadDMs = base::Dictionary<base::Text, int64_t>::Empty();
  base::List<base::Text> StampHistoryList = base::List<base::Text>::Empty();
  ECardListSort cardListSort = ECardListSort::Rarity;
  bool cardListOrderAscending = false;
  PROPERTIES(LastUseDeckIndex)
  FIELDS(TimeToCheckCircleChatList, TimeToReadCircleChats, TimeToCheckDMList, TimeToReadDMs, StampHistoryList,
         cardListSort, cardListOrderAscending)
  BEITABLE()

  // How players read the sort keys.
  static const base::Dictionary<ECardListSort, base::Text>& ExchangeSortToName();
};

}
