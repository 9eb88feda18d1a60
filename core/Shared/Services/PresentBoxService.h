#pragma once

// Presents wait in the box until the player takes them or their time is up; what was taken can be looked up
// later.

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"

namespace VORN {

ENUM(PresentContentType, Item, Skin, CharacterCard, TacticsCard, Gem, Gold, GachaGem)

struct PresentInfo {
  int64_t Id = 0;
  Text Name;
  // How the player came by it.
  Text Condition;
  int64_t ItemId = 0;
  int32_t ItemNum = 0;
  // Of a present that was taken: when.
  DateTimeOffset TimeLimit;
  PresentContentType ContentType = {};
  FIELDS(Id, Name, Condition, ItemId, ItemNum, TimeLimit, ContentType)
};

struct PresentRewardInfo {
  List<Ref<::VORN::RewardInfo>> RewardInfo;
  List<int64_t> ReleasedScenarioIds;
  FIELDS(RewardInfo, ReleasedScenarioIds)
};

CONTRACT(IPresentBoxService, PresentBoxServiceClient,
  (GetPresentsAsync, Plain, List<Ref<PresentInfo>>(int32_t page)),
  (GetHistoriesAsync, Plain, List<Ref<PresentInfo>>(int32_t page)),
  (ReceivePresentAsync, Goods | MayBeNil, Ref<PresentRewardInfo>(int64_t presentId)),
  (ReceiveAllPresents, Goods | MayBeNil, Ref<PresentRewardInfo>()))

}
