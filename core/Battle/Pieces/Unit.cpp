/*
 * Builds a unit from its card row, with a member's card for levels and skins if there is one, and
 * handles its coming and going. A new unit has no hit points, so its first Summon takes the same
 * path as a return after death. Every way off the field counts as a death and lets go of the
 * blocked enemies; Retreat and HaraKiri also return the cost for the caller to settle. Respawn
 * progress starts at zero with a Summon from death, and Retreat sets it by the hit points left.
 */
#include "core/Battle/Pieces/Unit.h"

#include <cmath>

#include "base/ParseNumber.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Found.h"
#include "core/Battle/Texts.h"
#include "core/Battle/Utility.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

using Vorn::CharacterCardUtility;
using Vorn::MasterDataCollection;
using Vorn::SkinUtility;

namespace {

// The skin whose id is written there; none for an empty text.
const SkinObzekt::Obzekt* SkinOf(const base::Text& id) {
  // A text that is no number is looked up as id 0.
  return id.empty() ? nullptr : MasterDataCollection::FindSkin(base::ParseNumber<int64_t>(id).value_or(0));
}

}

std::unique_ptr<Unit> Unit::Read(const VORN::UserCardInfo& card) {
  auto unit = Read(card.CharacterCardId, &card);
  if (!unit) return nullptr;
  // The row is there, as the Read above has succeeded.
  auto ids = MasterDataCollection::FindCharacterCard(card.CharacterCardId)->PassiveSkillIds();
  int32_t levels[] = {card.PassiveSkill1Level, card.PassiveSkill2Level, card.PassiveSkill3Level,
                      card.PassiveSkill4Level, card.PassiveSkill5Level};
  // Ids and levels belong together by position, so there must be no more than five ids. The other
  // Read adds no passive skills.
  for (std::size_t i = 0; i < ids.size(); ++i) unit->AddPassiveSkill(ids[i], levels[i]);
  return unit;
}

std::unique_ptr<Unit> Unit::Read(int64_t id, const VORN::UserCardInfo* card) {
  auto* row = Found(MasterDataCollection::FindCharacterCard(id), "Unit", id);
  return row ? std::unique_ptr<Unit>(new Unit(*row, card)) : nullptr;
}

Unit::Unit(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo* card) {
  PieceType = Type::Unit;
  CharacterId = row.characterId;
  WeaponType = row.weaponType;
  if (card) SkinIDs = card->SkinIds;
  // Dress reads WeaponType and SkinIDs, so both must be set before.
  Dress(row);
  移動種別 = MoveType::Walk;
  ImageId = CharacterCardUtility::GetImageId(row, SkinIDs);
  Name = row.name;
  Rarity = row.rarity;
  Aliment = row.aliment;
  Role = ToEnum<ClassType>(row.role);
  SectionType = ToEnum<Zone::SectionType>(row.sectionType, Zone::SectionType::N);

  auto* awake = MasterDataCollection::FindAwake(row.awakeId);
  // Without a member's card the row's highest values hold; with one, they are replaced by those
  // for the card's progress.
  BaseSummonCost = row.summonCost;
  BaseMaxHp = row.maxHpMax;
  BaseAtk = row.attackMax;
  Def = row.defenseMax;
  ForceDef = row.forceDefenseMax;
  if (card) {
    BaseSummonCost += CharacterCardUtility::AwakeSummonCost(awake, card->AwakeCount);
    BaseMaxHp = CharacterCardUtility::CalcMaxHp(&row, card, awake);
    BaseAtk = CharacterCardUtility::CalcAttack(&row, card, awake);
    Def = CharacterCardUtility::CalcDef(&row, card, awake);
    ForceDef = CharacterCardUtility::CalcMdef(&row, card, awake);
  }
  _summonCost = BaseSummonCost;
  MaxHp = BaseMaxHp;
  Atk = BaseAtk;
  AttackRange = RangeData::Read(row.attackRangeDataId);
  AttackCoolTick = Utility::MillisecToTick(row.attackCoolTick);
  IsForce = Role == ClassType::FullForce || Role == ClassType::OverForce;
  BlockRange = RangeData::Read(row.blockRangeDataId);
  if (row.activeSkillId > 0)
    ActiveSkill = Battle::ActiveSkill::Read(row.activeSkillId, card ? card->ActiveSkillLevel : 1);
  if (row.destructSkillId > 0)
    DestructSkill = Battle::ActiveSkill::Read(row.destructSkillId, card ? card->DestructSkillLevel : 1);
  // Equal values mean that a new unit need not wait for its first summoning.
  RespawnNecessaryTick = RespawnElapsedTick = Utility::MillisecToTick(row.respawnTick);
}

void Unit::Dress(const CharacterCardObzekt::Obzekt& row) {
  Vorn::WeaponHandDatum hands;
  // The row names skins, while the hands hold model ids. These are the defaults, which the weapon
  // skins below may replace.
  if (auto* left = SkinOf(row.leftHandWeaponId)) hands.LeftHandWeaponId = std::to_string(left->modelId);
  if (auto* right = SkinOf(row.rightHandWeaponId)) hands.RightHandWeaponId = std::to_string(right->modelId);

  // An outfit among the skins takes precedence over the row's own model.
  auto* model = SkinUtility::FindOutfit(SkinIDs);
  if (!model) model = SkinOf(row.modelName);
  auto weapon = SkinUtility::GetWeaponCategory(WeaponType);
  for (int64_t id : SkinIDs) {
    auto* skin = MasterDataCollection::FindSkin(id);
    if (!skin) continue;
    bool isMyWeapon = SkinUtility::GetWeaponCategory(skin->weaponType) == weapon;
    auto modelId = std::to_string(skin->modelId);
    switch (SkinUtility::GetSkinCategory(*skin)) {
    case Vorn::SkinCategory::Weapon:
      // A weapon skin made for another kind of weapon is passed over.
      if (isMyWeapon) hands.UpdateDatum(SkinUtility::GetWeaponHandDatum(weapon, modelId));
      break;
    case Vorn::SkinCategory::SubWeapon:
      if (isMyWeapon) hands.UpdateDatum(SkinUtility::GetSubWeaponHandDatum(weapon, modelId));
      break;
    default: break;
    }
  }
  LeftHandWeaponId = hands.LeftHandWeaponId;
  RightHandWeaponId = hands.RightHandWeaponId;
  ModelName = "";
  // Without a model the name stays empty, and scale and height keep their former values.
  if (!model) return;
  ModelName = std::to_string(model->modelId);
  ModelScale = float(model->modelScale) / 1000;
  ModelPosY = float(model->modelPosY) / 1000;
}

void Unit::Summon(Coord zone, Zone::ScoreType score) {
  // A living unit is only put on another zone and keeps its hit points, respawn progress and
  // retreat cost.
  if (IsDead()) {
    RespawnElapsedTick = 0;
    IsRetire = IsHaraKiri = false;
    Hp = MaxHp;
    // Half the cost, rounded down: 15 gives 7. It is fixed now, so later changes of the summon
    // cost don't alter it.
    RetreatCost = ToWhole<int32_t>(std::floor(SummonCost() * 0.5));
  }
  CurrentZoneCoord = zone;
  ScoreType = score;
  CurrentPosition = SourcePosition = Zone::ToVector2(zone);
}

void Unit::Dead() {
  BlockerPiece::Dead();
  ++DeadCount;
}

int32_t Unit::Retreat(bool isReset) {
  RespawnElapsedTick = RespawnNecessaryTick;
  // Whoever leaves unhurt is soon ready again.
  if (!isReset) RespawnElapsedTick = ToWhole<int32_t>(float(Hp) / float(MaxHp) * float(RespawnNecessaryTick));
  LeaveByRetreat(isReset);
  ++DeadCount;
  Unblock();
  return isReset ? WaveResetCost() : RetreatCost;
}

int32_t Unit::HaraKiri(bool isReset) {
  LeaveBySelfDestruct(isReset);
  ++DeadCount;
  Unblock();
  return HaraKiriCost;
}

void Unit::MoveStart(Coord destination) {
  Piece::MoveStart(destination);
  // A moving unit can't block, so it lets go as soon as it sets off.
  Unblock();
}

int32_t Unit::SummonCost() const {
  int64_t cost = _summonCost + SumStatusEffect(SkillEffectType::SummonCostFix);
  // However much the statuses lower the cost, it does not fall below minSummonCost.
  return ToWhole<int32_t>(double(std::max<int64_t>(cost, minSummonCost)));
}

int32_t Unit::WaveResetCost() const { return ToWhole<int32_t>(float(SummonCost()) * WaveResetRate); }

bool Unit::IsActiveSkillActivate() const {
  // The order matters: skill, battle and scene can each be null and are checked before they are
  // used. Even an active skill needs enough in the gauge, and the unit must belong to the member
  // in SelfId.
  return ActiveSkill && battle && battle->Scene && MemberId == battle->SelfId && ActiveSkill->IsActive() &&
         battle->Scene->SkillGaugeCurrentValue() >= ActiveSkill->NeedGaugeAmount;
}

}
