#pragma once

#include "core/Shared/Service.h"
#include "core/Shared/Services/ItemInfo.h"

namespace VORN {

// Cards and decks. Whatever makes a card grow answers with the card alone: the gold (`coin`) and the
// materials that it took are for the caller to subtract.
CONTRACT(ICardService, CardServiceClient,
  (GetCardList, Cards | Reads | Slow, List<Ref<UserCardInfo>>()),
  (GetTacticsCardList, TacticsCards | Reads | Slow, List<Ref<UserTacticsCardInfo>>()),
  (GetDeckList, Decks | Reads | Slow, List<Ref<UserDeckInfo>>()),
  (SaveDeckName, Decks | Edit, int64_t(int64_t deckId, Text name)),
  (SaveDeck, Decks | Told, int64_t(Ref<UserDeckInfo> deck)),
  (AwakeCharacterCardAsync, Cards | Items | Header | Told,
   Ref<UserCardInfo>(int64_t cardId, Ref<ResourceInfo> resource, int32_t coin)),
  (AwakeTacticsCardAsync, TacticsCards | Items | Header,
   Ref<UserTacticsCardInfo>(int64_t cardId, Ref<ResourceInfo> resource, int32_t coin)),
  (EvolveCardAsync, Cards | Items | Header | Told,
   Ref<UserCardInfo>(int64_t cardId, List<Ref<ResourceInfo>> resources, int32_t coin)),
  (EnhanceCardAsync, Cards | Items | Header | Told,
   Ref<UserCardInfo>(int64_t cardId, List<Ref<ResourceInfo>> resources, int32_t coin)),
  (EnhanceSkillAsync, Cards | Items | Header | Told,
   Ref<UserCardInfo>(int64_t cardId, Ref<SkillInfo> skillInfo, List<Ref<ResourceInfo>> resources,
                     int32_t coin)))

// The skins that characters wear.
CONTRACT(ICharacterService, CharacterServiceClient,
  (GetSkinListAsync, Plain, List<Ref<SkinInfo>>()),
  (GetCharactersSkinListAsync, Plain, List<Ref<SkinInfo>>(int64_t characterId)),
  (SetSkinAsync, Cards | Header | Told,
   Ref<UserCardInfo>(int64_t userCharacterCardId, List<int64_t> skinIds)))

}
