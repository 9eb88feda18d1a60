/*
 * Builds card records from master data, starting from a card or from a skin, and has a scene list
 * the model that such a record needs. A lookup without a row gives an absent record.
 */
#include "client/Common/GachaViews/GachaCards.h"

#include "client/Frame/SceneBase.h"
#include "core/Battle/Pieces/Unit.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

VORN::Ref<VORN::UserCardInfo> GachaCards::FreshCard(int64_t characterCardId) {
  auto* row = MasterDataCollection::FindCharacterCard(characterCardId);
  if (!row) return nullptr;
  VORN::UserCardInfo card{
      .Id = row->uniqueCardId, .CharacterCardId = row->id, .CharacterId = row->characterId};
  for (int64_t skinId : row->DefaultSkinIds()) {
    // A zero entry names no skin and is left out.
    if (skinId != 0) card.SkinIds.push_back(skinId);
  }
  return card;
}

VORN::Ref<VORN::UserCardInfo> GachaCards::CardInSkin(int64_t skinId) {
  auto* skin = MasterDataCollection::GetSkinInfo(skinId);
  if (!skin) return nullptr;
  VORN::UserCardInfo card{.SkinIds = {skinId}};
  // A skin without a character keeps `CharacterCardId` at 0, and PrefetchModel then skips the
  // record.
  if (skin->characterId < 1) return card;
  auto rows = MasterDataCollection::CharacterCardsByCharacterId(skin->characterId);
  // A character without cards also leaves the id at 0.
  if (!rows.empty()) card.CharacterCardId = rows.front()->id;
  return card;
}

void GachaCards::PrefetchModel(SceneBase& scene, const VORN::UserCardInfo& card) {
  if (card.CharacterCardId == 0) return;
  if (auto unit = Battle::Unit::Read(card.CharacterCardId, &card)) scene.ListupPrefetchModelAsset(*unit);
}

}
