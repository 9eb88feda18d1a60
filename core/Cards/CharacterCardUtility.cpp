#include "core/Cards/CharacterCardUtility.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "core/Cards/CardServiceHelper.h"
#include "core/Cards/SkillUtility.h"
#include "core/Cards/SkinUtility.h"
#include "core/Cards/WholeNumber.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

// The entry of the n-th awakening, or a neutral value for a count that no step has.
int32_t OfAwakening(const std::array<int32_t, 5>& steps, int32_t count, int32_t neutral) {
  return count >= 1 && count <= 5 ? steps[std::size_t(count - 1)] : neutral;
}

int32_t Awakened(const CharacterCardUtility::Card* master, const VORN::UserCardInfo* card,
                 const CharacterCardUtility::Awake* awake, int32_t CharacterCardUtility::Card::* low,
                 int32_t CharacterCardUtility::Card::* high,
                 int32_t CharacterCardUtility::Card::* bonus = nullptr) {
  if (!master || !card || !awake) return 0;
  // Single precision is part of the rule: 1001 thousandths of 1000 are 1001.
  float coefficient = float(OfAwakening(awake->ParamCoefs(), card->AwakeCount, 1000)) / 1000;
  int32_t value =
      CardServiceHelper::CalcCurrentValue(card->Level, master->growthKind, master->minLevel, master->maxLevel,
                                          master->*low, master->*high, bonus ? master->*bonus : 0);
  return ToWhole<int32_t>(coefficient * float(value));
}

}

int64_t CharacterParameter::TotalStrength() const {
  return CardServiceHelper::CalcStrength(Attack, AttackSpeed, Hitpoint, PhysicalDefense, ForceDefense, Skils);
}

base::Text CharacterCardUtility::GetImageId(const Card& master, const base::List<int64_t>& skinIds) {
  auto* outfit = SkinUtility::FindOutfit(skinIds);
  if (!outfit) return master.imageId;
  base::Text id = std::to_string(outfit->modelId);
  return HasPictures && !HasPictures(id) ? master.imageId : id;
}

int32_t CharacterCardUtility::CalcMaxHp(const Card* master, const UserCardInfo* userCard,
                                        const Awake* awakeInfo) {
  return Awakened(master, userCard, awakeInfo, &Card::maxHpMin, &Card::maxHpMax, &Card::levelMaxHpBonus);
}

int32_t CharacterCardUtility::CalcAttack(const Card* master, const UserCardInfo* userCard,
                                         const Awake* awakeInfo) {
  return Awakened(master, userCard, awakeInfo, &Card::attackMin, &Card::attackMax,
                  &Card::levelMaxAttackBonus);
}

int32_t CharacterCardUtility::CalcDef(const Card* master, const UserCardInfo* userCard,
                                      const Awake* awakeInfo) {
  return Awakened(master, userCard, awakeInfo, &Card::defenseMin, &Card::defenseMax);
}

int32_t CharacterCardUtility::CalcMdef(const Card* master, const UserCardInfo* userCard,
                                       const Awake* awakeInfo) {
  return Awakened(master, userCard, awakeInfo, &Card::forceDefenseMin, &Card::forceDefenseMax);
}

int32_t CharacterCardUtility::AwakeSummonCost(const Awake* awakeInfo, int32_t awakeCount) {
  return awakeInfo ? OfAwakening(awakeInfo->CostCoefs(), awakeCount, 0) : 0;
}

CharacterParameter CharacterCardUtility::ConvertCharacterParameter(const UserCardInfo& info) {
  auto* row = MasterDataCollection::FindCharacterCard(info.CharacterCardId);
  if (!row) return {};
  auto* awake = MasterDataCollection::FindAwake(row->awakeId);
  CharacterParameter parameter{
      .Level = info.Level,
      .Hitpoint = CalcMaxHp(row, &info, awake),
      .Attack = CalcAttack(row, &info, awake),
      .PhysicalDefense = CalcDef(row, &info, awake),
      .ForceDefense = CalcMdef(row, &info, awake),
      .AttackSpeed = row->attackCoolTick,
      .Cost = row->summonCost + AwakeSummonCost(awake, info.AwakeCount),
      .ResurrectionTime = row->respawnTick,
      .Exp = info.Exp,
      .EvolutionCount = info.EvolutionCount,
      .BlockCount = row->blockCount,
  };
  for (int32_t level :
       {info.ActiveSkillLevel, info.DestructSkillLevel, info.PassiveSkill1Level, info.PassiveSkill2Level,
        info.PassiveSkill3Level, info.PassiveSkill4Level, info.PassiveSkill5Level}) {
    if (level > 0) parameter.Skils.push_back(level);
  }
  return parameter;
}

CharacterParameter CharacterCardUtility::ConvertCharacterParameterByMaster(const Card& row) {
  return {
      .Level = row.maxLevel,
      .Hitpoint = row.maxHpMax,
      .Attack = row.attackMax,
      .PhysicalDefense = row.defenseMax,
      .ForceDefense = row.forceDefenseMax,
      .AttackSpeed = row.attackCoolTick,
      .Cost = row.summonCost,
      .ResurrectionTime = row.respawnTick,
      .Skils = GetSkillMaxLevelByMaster(row),
      .BlockCount = row.blockCount,
  };
}

base::List<int32_t> CharacterCardUtility::GetSkillMaxLevelByMaster(const Card& row) {
  auto levels = base::List<int32_t>::Empty(7);
  for (int64_t id : {row.activeSkillId, row.destructSkillId}) {
    levels.push_back(id ? SkillUtility::GetActiveSkillMaxLevel(id) : 0);
  }
  for (int64_t id : row.PassiveSkillIds()) {
    levels.push_back(id ? SkillUtility::GetPassiveSkillMaxLevel(id) : 0);
  }
  return levels;
}

std::pair<int32_t, int64_t> CharacterCardUtility::ConvertLevel(const UserCardInfo& userCardInfo,
                                                               int64_t addExp) {
  std::pair result(userCardInfo.Level, addExp + userCardInfo.Exp);
  auto& [level, exp] = result;
  auto* row = MasterDataCollection::FindCharacterCard(userCardInfo.CharacterCardId);
  if (!row) return result;
  for (auto* step : MasterDataCollection::FindLevelTableByGroupId(row->levelTableGroupId)) {
    if (step->level < userCardInfo.Level || step->level >= row->maxLevel || exp < step->exp) continue;
    level = step->level + 1;
    exp -= step->exp;
  }
  return result;
}

const LevelTableMaster::Row* CharacterCardUtility::GetLevelTable(const UserCardInfo& userCardInfo,
                                                                 int32_t level) {
  auto* row = MasterDataCollection::FindCharacterCard(userCardInfo.CharacterCardId);
  if (!row) return nullptr;
  for (auto* step : MasterDataCollection::FindLevelTableByGroupId(row->levelTableGroupId)) {
    if (step->level == std::min(level, row->maxLevel - 1)) return step;
  }
  return nullptr;
}

int32_t CharacterCardUtility::GetMaxLevel(int64_t characterCardId) {
  if (auto* row = MasterDataCollection::FindCharacterCard(characterCardId)) return row->maxLevel;
  base::Log::Error(base::Format("Not Found CharacterCards Id => {0}", characterCardId));
  return 20;
}

const CharacterCardUtility::Card* CharacterCardUtility::FindFirstStage(int64_t uniqueCardId) {
  auto* row = MasterDataCollection::CharacterCardBaceByUniqueCard(uniqueCardId);
  return row ? row : MasterDataCollection::FindCharacterCard(uniqueCardId);
}

base::List<const CharacterCardUtility::Card*>
CharacterCardUtility::GetEvolutionCards(const UserCardInfo& info) {
  auto* row = MasterDataCollection::FindCharacterCard(info.CharacterCardId);
  if (!row) {
    base::Log::Error(base::Format("Not Found CharacterCard Id => {0}", info.CharacterCardId));
    return nullptr;
  }
  auto line = MasterDataCollection::CharacterCardsByUniqueCardId(row->uniqueCardId);
  if (line.IsNull())
    base::Log::Error(base::Format("Not Founed CharacterCards UniqueCardId => {0}", row->uniqueCardId));
  return line;
}

const CharacterCardUtility::Card* CharacterCardUtility::GetEvolutionCard(const UserCardInfo& info) {
  auto line = GetEvolutionCards(info);
  int32_t last = 0;
  for (auto* card : line) last = std::max(last, card->evolutionNumber);
  int32_t next = std::min(last, info.EvolutionCount + 1);
  for (auto* card : line) {
    if (card->evolutionNumber == next) return card;
  }
  base::Log::Error(
      base::Format("Not Found CharacterCard Id => {0}, EvolutionCount => {1}", info.CharacterCardId, next));
  return nullptr;
}

int32_t CharacterCardUtility::GetMaxEvolutionCount(const UserCardInfo& info) {
  int32_t last = 0;
  for (auto* card : GetEvolutionCards(info)) last = std::max(last, card->evolutionNumber);
  return last;
}

std::optional<GrowthCost> CharacterCardUtility::GetEvolutionResources(const UserCardInfo& info) {
  auto* target = GetEvolutionCard(info);
  if (!target) return std::nullopt;
  bool isLast = info.EvolutionCount >= target->evolutionNumber;
  auto* recipe =
      isLast ? MasterDataCollection::evolutionRecipesMaster.FindEvolutionRecipesByCharacterCardId(target->id)
             : MasterDataCollection::FindEvolutionRecipesByCharacterCardId(target->id);
  if (!recipe) return isLast ? std::optional(GrowthCost()) : std::nullopt;
  return GrowthCost::Of(*recipe);
}

const CharacterCardUtility::Awake* CharacterCardUtility::GetAwakeMaster(const UserCardInfo& info) {
  auto* row = MasterDataCollection::FindCharacterCard(info.CharacterCardId);
  if (!row) {
    base::Log::Error(base::Format("Not Found CharacterCard Id => {0}", info.CharacterCardId));
    return nullptr;
  }
  auto* awake = MasterDataCollection::FindAwake(row->awakeId);
  if (!awake) base::Log::Error(base::Format("Not Found Awake Id => {0}", row->awakeId));
  return awake;
}

std::optional<GrowthCost> CharacterCardUtility::GetAwakeResources(const UserCardInfo& info) {
  auto* row = MasterDataCollection::FindCharacterCard(info.CharacterCardId);
  if (!row) {
    base::Log::Error(base::Format("Not Found CharacterCard Id => {0}", info.CharacterCardId));
    return std::nullopt;
  }
  auto* awake = MasterDataCollection::FindAwake(row->awakeId);
  if (!awake) {
    base::Log::Error(base::Format("Not Found Awake CharacterCardId => {0}", info.CharacterCardId));
    return std::nullopt;
  }
  auto step = std::size_t(std::clamp(info.AwakeCount, 0, 4));
  GrowthCost cost{.gold = awake->Costs()[step]};
  cost.resources.push_back({.ContentId = row->awakeItemId, .Amount = awake->ItemAmounts()[step]});
  return cost;
}

int32_t CharacterCardUtility::GetMaxAwakeCount(const UserCardInfo& info) {
  auto* awake = GetAwakeMaster(info);
  if (!awake) return 0;
  auto costs = awake->Costs();
  return int32_t(std::count_if(costs.begin(), costs.end(), [](int32_t cost) { return cost > 0; }));
}

}
