#pragma once

// What a player takes into battle: character cards with their growth and skins, tactics cards, and the decks
// made of them. Every owned thing has an id of its own (Id) beside the id of what it is (CharacterCardId,
// SkinId …); decks and requests name the former, tables the latter.

#include <optional>

#include "core/Shared/Ref.h"
#include "core/Shared/WireTypes.h"

namespace VORN {

ENUM(SkillType, Active, Passive)
ENUM(SkinStatus, Owned, NotOwned, ComingSoon)

struct UserCardInfo {
  int64_t Id = 0;
  int64_t CharacterCardId = 0;
  int64_t CharacterId = 0;
  // A skin's category tells whether it replaces the body, the main weapon or the sub weapon.
  List<int64_t> SkinIds;
  int32_t AwakeCount = 0;
  // Opens the passive skills: the n-th needs n - 1 evolutions.
  int32_t EvolutionCount = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Cost = 0;
  int32_t ActiveSkillLevel = 0;
  int32_t PassiveSkill1Level = 0;
  int32_t PassiveSkill2Level = 0;
  int32_t PassiveSkill3Level = 0;
  int32_t PassiveSkill4Level = 0;
  int32_t PassiveSkill5Level = 0;
  int32_t DestructSkillLevel = 0;
  FIELDS(Id, CharacterCardId, CharacterId, SkinIds, AwakeCount, EvolutionCount, Level, Exp, Cost,
         ActiveSkillLevel, PassiveSkill1Level, PassiveSkill2Level, PassiveSkill3Level, PassiveSkill4Level,
         PassiveSkill5Level, DestructSkillLevel)
};

// The numbers are those of the card as it is now, counted by the server.
struct UserTacticsCardInfo {
  int64_t Id = 0;
  int64_t TacticsCardId = 0;
  int32_t AwakeCount = 0;
  int32_t MaxHP = 0;
  int32_t Attack = 0;
  int32_t Defense = 0;
  int32_t ForceDefense = 0;
  int32_t Cost = 0;
  FIELDS(Id, TacticsCardId, AwakeCount, MaxHP, Attack, Defense, ForceDefense, Cost)
};

// Two rows of cards, in order, and their leader, who is one of them.
struct UserDeckInfo {
  int64_t Id = 0;
  Text Name;
  List<int64_t> ShortRangeCardIds;
  List<int64_t> LongRangeCardIds;
  List<int64_t> TacticsCardIds;
  int64_t FavoriteCardId = 0;
  FIELDS(Id, Name, ShortRangeCardIds, LongRangeCardIds, TacticsCardIds, FavoriteCardId)
};

// The skill of a card that is to be raised. The destruct skill counts as an active one.
struct SkillInfo {
  ::VORN::SkillType SkillType = {};
  int64_t Id = 0;
  FIELDS(SkillType, Id)
};

struct SkinInfo {
  int64_t SkinId = 0;
  SkinStatus Status = {};
  FIELDS(SkinId, Status)
};

struct UserSkinInfo {
  int64_t Id = 0;
  int64_t SkinId = 0;
  int64_t Quantity = 0;
  FIELDS(Id, SkinId, Quantity)
};

// No method carries it yet.
struct SkinPurchaseResultInfo {
  List<int64_t> SkinIds;
  int64_t PaidPoint = 0;
  FIELDS(SkinIds, PaidPoint)
};

}
