#pragma once

// The numbers of a character card, from its rows in the tables and from its level, awakenings and evolutions.
// When a row is missing, the operations log it and return 0, an empty list or null; `GetMaxLevel`
// returns 20, `ConvertLevel` the old level.

#include <functional>
#include <optional>
#include <utility>

#include "core/Cards/CharacterParameter.h"
#include "core/Master/Cards.h"
#include "core/Master/Growth.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

class CharacterCardUtility {
public:
  using Card = CharacterCardObzekt::Obzekt;
  using Awake = AwakeObzekt::Obzekt;
  using UserCardInfo = VORN::UserCardInfo;

  // Whether pictures of that name are published; without this hook all are.
  static inline std::function<bool(const base::Text& imageId)> HasPictures;
  // By what name the card's pictures are loaded, all but the illustration: they show the outfit that it
  // wears, if there are pictures of that.
  static base::Text GetImageId(const Card& master, const base::List<int64_t>& skinIds);

  // The card's statistics with its awakenings; 0 when any of the three is missing.
  static int32_t CalcMaxHp(const Card* master, const UserCardInfo* userCard, const Awake* awakeInfo);
  static int32_t CalcAttack(const Card* master, const UserCardInfo* userCard, const Awake* awakeInfo);
  static int32_t CalcDef(const Card* master, const UserCardInfo* userCard, const Awake* awakeInfo);
  static int32_t CalcMdef(const Card* master, const UserCardInfo* userCard, const Awake* awakeInfo);
  // What the awakenings add to the summon cost.
  static int32_t AwakeSummonCost(const Awake* awakeInfo, int32_t awakeCount);

  static CharacterParameter ConvertCharacterParameter(const UserCardInfo& info);
  // The card at its highest level, without awakenings and bonus.
  static CharacterParameter ConvertCharacterParameterByMaster(const Card& row);
  // Active, destruct and five passive skills; 0 for a skill that the card lacks.
  static base::List<int32_t> GetSkillMaxLevelByMaster(const Card& row);

  // Level and remaining experience after `addExp` more.
  static std::pair<int32_t, int64_t> ConvertLevel(const UserCardInfo& userCardInfo, int64_t addExp);
  // The step that leads on from that level, or the last one.
  static const LevelTableMaster::Row* GetLevelTable(const UserCardInfo& userCardInfo, int32_t level);
  static int32_t GetMaxLevel(int64_t characterCardId);

  // The first stage of a card family that the server has named. When it is missing, the player is sent to the
  // title for newer tables, as for any row that is asked for by its id.
  static const Card* FindFirstStage(int64_t uniqueCardId);
  // All stages of the card's family; absent when the card has no row.
  static base::List<const Card*> GetEvolutionCards(const UserCardInfo& info);
  // The next stage, or the last.
  static const Card* GetEvolutionCard(const UserCardInfo& info);
  static int32_t GetMaxEvolutionCount(const UserCardInfo& info);
  // Nothing and no gold for a card that evolves no further; none at all when the recipe of a stage is
  // missing, for which the evolution must not be offered.
  static std::optional<GrowthCost> GetEvolutionResources(const UserCardInfo& info);

  static const Awake* GetAwakeMaster(const UserCardInfo& info);
  // What the next awakening takes, or the last one took.
  static std::optional<GrowthCost> GetAwakeResources(const UserCardInfo& info);
  static int32_t GetMaxAwakeCount(const UserCardInfo& info);

  // A record of its own, for a preview that changes it.
  static VORN::Ref<UserCardInfo> CopyUserCardInfo(const UserCardInfo& src) { return src; }
};

}
