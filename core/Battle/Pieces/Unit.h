#pragma once

#include "core/Battle/Field/Zone.h"
#include "core/Battle/Pieces/BlockerPiece.h"
#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"

namespace Battle {

// A player's fighter, made of a character card. It waits off the field until it is summoned, leaves by death,
// retreat or self-destruction, and can come again after a rest. Screens outside the battle make units too, to
// learn which models a card wears.
class Unit : public BlockerPiece {
public:
  // The share of the summon cost that comes back when the next wave sends the unit home.
  static constexpr float WaveResetRate = 0.85f;

  int64_t CharacterId = 0;
  base::Text CostumeName = "";
  base::List<int64_t> SkinIDs = base::List<int64_t>::Empty();
  base::Text WeaponType;
  // Model ids in decimal; empty for an empty hand.
  base::Text LeftHandWeaponId = "", RightHandWeaponId = "";
  base::Text ImageId;
  int32_t Rarity = 0;
  // The zones that it may be summoned to.
  Zone::SectionType SectionType = Zone::SectionType::N;
  int32_t BaseMaxHp = 0;
  int32_t BaseAtk = 0;
  std::unique_ptr<Battle::ActiveSkill> ActiveSkill;
  std::unique_ptr<Battle::ActiveSkill> DestructSkill;
  int32_t BaseSummonCost = 0;
  int32_t minSummonCost = 0; // SummonCost doesn't fall below it
  int32_t RespawnNecessaryTick = 0;
  int32_t RespawnElapsedTick = 0;
  // What a retreat gives back, fixed at the summoning.
  int32_t RetreatCost = 0;
  int32_t HaraKiriCost = 0; // what self-destruction gives back
  int32_t DeadCount = 0;
  int64_t MemberId = -1;
  Zone::ScoreType ScoreType = Zone::ScoreType::None; // of the zone of the latest summoning

  // For the battle: the card with its passive skills. None when the card has no row.
  static std::unique_ptr<Unit> Read(const VORN::UserCardInfo& card);
  // To be looked at: without passive skills, and perhaps nobody's.
  static std::unique_ptr<Unit> Read(int64_t id, const VORN::UserCardInfo* card);

  void Summon(Coord zone, Zone::ScoreType score);
  void Dead() override;
  // Both return the resources that come back.
  int32_t Retreat(bool isReset);
  int32_t HaraKiri(bool isReset);
  void MoveStart(Coord destination) override;

  // One tick of rest.
  void RespawnWait() {
    if (RespawnElapsedTick <= RespawnNecessaryTick) ++RespawnElapsedTick;
  }
  bool IsCanRespawn() const { return RespawnElapsedTick >= RespawnNecessaryTick; }
  int32_t SummonCost() const;
  void SetSummonCost(int32_t cost) { _summonCost = cost; }
  int32_t WaveResetCost() const;

  // Whether the player can set off the skill now, by the gauge that the screen shows. No rule asks.
  bool IsActiveSkillActivate() const;

private:
  Unit(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo* card);
  void Dress(const CharacterCardObzekt::Obzekt& row);

  int32_t _summonCost = 0;
};

}
