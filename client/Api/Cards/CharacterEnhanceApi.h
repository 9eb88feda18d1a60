#pragma once

// The four ways in which a card grows. The server answers with the grown card alone, so after a success the
// coin and the items that were sent are subtracted from the caches here.

#include "client/Net/Answer.h"
#include "core/Shared/Services/CardInfo.h"
#include "core/Shared/Services/ItemInfo.h"

namespace Vorn {

class CharacterEnhanceApi {
public:
  using Resource = VORN::Ref<VORN::ResourceInfo>;
  using Resources = VORN::List<Resource>;
  using Grown = Asking<VORN::Ref<VORN::UserCardInfo>>;

  static Grown EnhanceCard(int64_t cardId, Resources resources, int32_t coin);
  static Grown EnhanceSkill(int64_t cardId, VORN::Ref<VORN::SkillInfo> skillInfo, Resources resources,
                            int32_t coin);
  static Grown EvolveCard(int64_t cardId, Resources resources, int32_t coin);
  static Grown AwakeCharacterCard(int64_t cardId, Resource resource, int32_t coin);
};

}
