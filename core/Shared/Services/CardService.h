#pragma once

#include "core/Shared/Service.h"
#include "core/Shared/Services/ItemInfo.h"

namespace VORN {

// Cards and decks. Whatever makes a card grow answers with the card alone: the gold (`coin`) and the
// materials that it took are for the caller to subtract.
CONTRACT(ICardService,
  (GetCardList, List<Ref<UserCardInfo>>()),
  (GetTacticsCardList, List<Ref<UserTacticsCardInfo>>()),
  (GetDeckList, List<Ref<UserDeckInfo>>()),
  (SaveDeckName, int64_t(int64_t deckId, Text name)),
  (SaveDeck, int64_t(Ref<UserDeckInfo> deck)),
  (AwakeCharacterCardAsync, Ref<UserCardInfo>(int64_t cardId, Ref<ResourceInfo> resource, int32_t coin)),
  (AwakeTacticsCardAsync, Ref<UserTacticsCardInfo>(int64_t cardId, Ref<ResourceInfo> resource, int32_t coin)),
  (EvolveCardAsync, Ref<UserCardInfo>(int64_t cardId, List<Ref<ResourceInfo>> resources, int32_t coin)),
  (EnhanceCardAsync, Ref<UserCardInfo>(int64_t cardId, List<Ref<ResourceInfo>> resources, int32_t coin)),
  (EnhanceSkillAsync,
   Ref<UserCardInfo>(int64_t cardId, Ref<SkillInfo> skillInfo, List<Ref<ResourceInfo>> resources,
                     int32_t coin)))

// The skins that characters wear.
CONTRACT(ICharacterService,
  (GetSkinListAsync, List<Ref<SkinInfo>>()),
  (GetCharactersSkinListAsync, List<Ref<SkinInfo>>(int64_t characterId)),
  (SetSkinAsync, Ref<UserCardInfo>(int64_t userCharacterCardId, List<int64_t> skinIds)))

}
