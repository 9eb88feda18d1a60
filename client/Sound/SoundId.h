#pragma once

#include <string>

#include "base/Enum.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

// What can be heard by name: nine pieces of music, then the effects.
ENUM(SoundId, Start, Home, Quest, Gacha, Shop, Battle, BattleResultWin, BattleResultLose, GachaAnimation,
     SE_TapToStart, SE_Click, SE_ClickButtonPositive, SE_ClickButtonNegative, SE_GetItem, SE_CharacterLevelup,
     SE_CharacterEvolution, SE_CharacterAwake, SE_TacticsAwake, SE_SkinDressup, SE_BattleStart, SE_Stamp,
     SE_BattleResultEXP, SE_BattleResultRankup, SE_BattleResultRewardDrop, SE_ScenarioRelease, SE_Noise,
     SE_DialogPopup, SE_ClickShareGachaTicket, SE_Noise2, SE_BattleResultBoard, SE_BattleResultMVP,
     SE_BattleResult2nd3rd, SE_BattleResultWin, SE_Noise100ms, SE_Noise200ms, SE_Noise400ms, SE_Noise600ms,
     SE_Noise800ms, SE_Noise1000ms, SE_Gacha_TapToStart, SE_Gacha_Soul, SE_Gacha_Noise, SE_Gacha_Crack,
     SE_Gacha_Result, SE_Gacha_Rarity5, SE_Gacha_MaxRarity, SE_Gacha_Sandstorm, SE_Gacha_CultureTank,
     SE_Gacha_Loading, SE_Gacha_ErrorDialog, SE_Gacha_StartWait, SE_Gacha_MultiErrorDialog, SE_Gacha_SEGroup,
     SE_Gacha_JingleLoop, SE_Gacha_CellPhone, SE_Gacha_ReceiveMessage)

class SoundUtility {
public:
  // Where the files lie; voices have one folder more, the character's id.
  static constexpr const char* BgmRootPath = "Sound/BGM/";
  static constexpr const char* SeRootPath = "Sound/Se/";
  static constexpr const char* VoiceRootPath = "Sound/Voice/";
  // Whose voice speaks for the system itself.
  static constexpr int64_t SeVoiceId = NamedRows::Guide;

  // The name of a cue's file, eight digits; empty for a number that is none.
  static std::string FindNameById(SoundId id);
  static std::string FindNameWithExtensionById(SoundId id) { return GetNameWithExtension(FindNameById(id)); }
  static std::string GetNameWithExtension(const std::string& name) { return name + ".ogg"; }
};

}
