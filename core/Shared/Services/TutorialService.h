#pragma once

// The tutorial's own gacha and skin draw, and how far the player has come.

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

struct TutorialGachaResultInfo {
  int64_t CharacterCardId = 0;
  // Drawn before: the player gets the card's awakening item instead.
  bool IsExchangedToItem = false;
  FIELDS(CharacterCardId, IsExchangedToItem)
};

struct TutorialGachaConfirmResultInfo {
  List<Ref<UserCardInfo>> Cards = List<Ref<UserCardInfo>>::Empty();
  List<Ref<UserItemInfo>> Items = List<Ref<UserItemInfo>>::Empty();
  FIELDS(Cards, Items)
};

struct TutorialSkinRewardInfo {
  List<Ref<RewardInfo>> Rewards;
  Ref<::VORN::ItemBoxInfo> ItemBoxInfo;
  FIELDS(Rewards, ItemBoxInfo)
};

// `progress` is the step that the call completes.
CONTRACT(ITutorialService, TutorialServiceClient,
  (RollGachaAsync, Plain, List<Ref<TutorialGachaResultInfo>>()),
  (ConfirmGachaAsync, Cards | Items | Header | Repeatable,
   Ref<TutorialGachaConfirmResultInfo>(int32_t progress)),
  (GetTutorialProgressAsync, Plain, int32_t()),
  (UpdateTutorialProgressAsync, Header | Edit, int32_t(int32_t progress)),
  (FinishTutorialAsync, Header | Repeatable | MayBeNil, Ref<UserInfo>()),
  (LotterySkinAsync, Goods | Told | Repeatable, Ref<TutorialSkinRewardInfo>(int32_t progress)),
  (ShowTutorialSkinAsync, Plain, List<Ref<RewardInfo>>()))

}
