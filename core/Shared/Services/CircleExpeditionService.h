#pragma once

// Expeditions, on which a circle's members depart together. No screen calls them yet.

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

ENUM(ExpeditionState, New, Incomplete, Complete)
ENUM(ExpeditionRewardContentType, Item, Skin, CharacterCard, TacticsCard, Gem, Gold, GachaGem)
ENUM(ExpeditionResourceContentType, Stamina, Gem, Item, Free)

struct ExpeditionRewardInfo {
  int32_t Goal = 0;
  ExpeditionRewardContentType ContentType = {};
  int64_t ContentId = 0;
  int32_t Quantity = 0;
  bool IsAchieved = false;
  FIELDS(Goal, ContentType, ContentId, Quantity, IsAchieved)
};

struct ExpeditionReactionInfo {
  int64_t ReactionId = 0;
  int64_t Count = 0;
  bool IsReacted = false;
  FIELDS(ReactionId, Count, IsReacted)
};

struct ExpeditionStageInfo {
  int64_t ExpeditionStageId = 0;
  Text StageName;
  int32_t Rarity = 0;
  int64_t NeedCombatPower = 0;
  int64_t Capacity = 0;
  TimeSpan Duration;
  // What departing costs.
  ExpeditionResourceContentType ResourceContentType = {};
  int64_t ResourceContentId = 0;
  int32_t ResourceContentQuantity = 0;
  List<Ref<ExpeditionRewardInfo>> Rewards;
  ExpeditionState State = {};
  FIELDS(ExpeditionStageId, StageName, Rarity, NeedCombatPower, Capacity, Duration, ResourceContentType,
         ResourceContentId, ResourceContentQuantity, Rewards, State)
};

struct DeparturedStageInfo : ExpeditionStageInfo {
  int64_t CircleExpeditionStageId = 0;
  Text LeaderName;
  Text Comment;
  List<Ref<ExpeditionReactionInfo>> Reacions;
  DateTimeOffset CompletionTime;
  BASE(ExpeditionStageInfo)
  FIELDS(CircleExpeditionStageId, LeaderName, Comment, Reacions, CompletionTime)
};

struct ExpeditionResultInfo {
  Text StageName;
  List<Text> Participants;
  List<Ref<ExpeditionRewardInfo>> Rewards;
  FIELDS(StageName, Participants, Rewards)
};

struct ExpeditionUserInfo {
  Ref<::VORN::UserInfo> UserInfo;
  std::optional<int64_t> ReactionId;
  FIELDS(UserInfo, ReactionId)
};

CONTRACT(ICircleExpeditionService, CircleExpeditionServiceClient,
  (ListStageAsync, Plain, List<Ref<ExpeditionStageInfo>>(int64_t circleId)),
  (DepartExpeditionAsync, Items | Header,
   Ref<ExpeditionStageInfo>(int64_t circleId, int64_t expeditionStageId, Text comment)),
  (ParticipateExpeditionAsync, Items | Header,
   Ref<ExpeditionStageInfo>(int64_t circleId, int64_t circleExpeditionId)),
  (ReactExpeditionAsync, Plain,
   List<Ref<ExpeditionReactionInfo>>(int64_t circleId, int64_t circleExpeditionId,
                                     std::optional<int64_t> reactionId)),
  (ArriveExpeditionAsync, Goods,
   Ref<ExpeditionResultInfo>(int64_t circleId, int64_t circleExpeditionId)),
  (ListParticipantsAsync, Plain, List<Ref<ExpeditionUserInfo>>(int64_t circleId, int64_t circleExpeditionId)),
  (ListReactedUserAsync, Plain, List<Ref<ExpeditionUserInfo>>(int64_t circleId, int64_t circleExpeditionId)),
  (ListReactionAsync, Plain, List<int64_t>()))

}
