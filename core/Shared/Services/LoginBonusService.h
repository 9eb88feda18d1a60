#pragma once

// The login bonus, a sheet with a slot for each day, and the check-in, which tells the server that the player
// came home and brings what was granted meanwhile.

#include "core/Shared/Service.h"
#include "core/Shared/Services/RewardInfo.h"

namespace VORN {

ENUM(LoginBonusKind, Normal, Beginner, Event, Special)
// NowReceived is the slot of today's login.
ENUM(LoginBonusRewardStatus, NotReceived, NowReceived, Received, Expired)

struct LoginBonusRewardInfo {
  int64_t ContentId = 0;
  // The name of a RewardContentType.
  Text ContentType;
  int64_t ContentQuantity = 0;
  FIELDS(ContentId, ContentType, ContentQuantity)
};

struct LoginBonusRewardGroupInfo {
  List<Ref<LoginBonusRewardInfo>> Rewards;
  LoginBonusRewardStatus Status = {};
  FIELDS(Rewards, Status)
};

struct LoginBonusInfo {
  LoginBonusKind Kind = {};
  int64_t Id = 0;
  List<Ref<LoginBonusRewardGroupInfo>> RewardGroups;
  DateTimeOffset StartAt;
  DateTimeOffset EndAt;
  Text TitleAsset;
  Text BannerAsset;
  Text Comment;
  // Whose voice greets, and with which words; below 1 nobody.
  int64_t CharacterId = 0;
  Text VoiceName;
  FIELDS(Kind, Id, RewardGroups, StartAt, EndAt, TitleAsset, BannerAsset, Comment, CharacterId, VoiceName)
};

CONTRACT(ILoginBonusService, LoginBonusServiceClient,
  (GetLoginBonusAsync, Goods | Repeatable, List<Ref<LoginBonusInfo>>()))

CONTRACT(ICheckinService, CheckinServiceClient,
  (CheckinAsync, Goods | Repeatable, List<Ref<RewardInfo>>()))

}
