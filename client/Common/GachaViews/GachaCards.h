#pragma once

// Card records for showing cards that the player doesn't own.

#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

class SceneBase;

struct GachaCards {
  // That card as it is drawn, in its own skins. Its `Id` is the unique card id. Absent without a row.
  static VORN::Ref<VORN::UserCardInfo> FreshCard(int64_t characterCardId);
  // The first card of the skin's character, wearing that skin. Absent when there is no such skin; for a skin
  // that fits everybody its `CharacterCardId` is 0.
  static VORN::Ref<VORN::UserCardInfo> CardInSkin(int64_t skinId);

  static void PrefetchModel(SceneBase& scene, const VORN::UserCardInfo& card);
};

}
