#include "server/Raids/RaidRewards.h"

#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

int64_t ContributionOf(const Raid& raid, int64_t userId) {
  auto* contribution = raid.Contributions.Find(userId);
  return contribution ? *contribution : 0;
}

// Null between seasons.
const SeasonObzekt::Obzekt* SeasonOf(const Raid& raid) {
  return raid.SeasonId ? MasterDataCollection::FindSeason(raid.SeasonId) : nullptr;
}

RewardInfo InfoOf(const Gift& gift) {
  return {.ContentType = gift.kind, .ContentId = gift.id, .ContentQuantity = int32_t(gift.quantity)};
}

}

Raid RaidRewards::RaidFor(int64_t userId, int64_t circleId) const {
  circles_.GetAsMember(circleId, userId);
  return raids_.Get(circleId);
}

RaidRewards::Received RaidRewards::ReceivedBy(int64_t userId, int64_t seasonId) const {
  auto received = received_.Find(userId);
  return received && received->SeasonId == seasonId ? *received : Received{seasonId};
}

CurrentContributionList RaidRewards::Contributions(int64_t circleId) const {
  CurrentContributionList list{VORN::List<Ref<CurrentContributionInfo>>::Empty()};
  auto circle = circles_.Get(circleId);
  auto raid = raids_.Get(circleId);
  for (auto& member : circle.Members)
    list.List.push_back(CurrentContributionInfo{member->UserId, ContributionOf(raid, member->UserId)});
  return list;
}

SeasonRewardList RaidRewards::SeasonTiers(int64_t userId, int64_t circleId) const {
  SeasonRewardList list{VORN::List<Ref<SeasonRewardInfo>>::Empty()};
  auto raid = RaidFor(userId, circleId);
  for (auto& [memberId, contribution] : raid.Contributions) list.CurrentCircleContribution += contribution;
  auto* season = SeasonOf(raid);
  for (auto& row : MasterDataCollection::seasonRewardMaster.All()) {
    if (!season || row.groupId != season->seasonRewardGroupId) continue;
    SeasonRewardInfo tier{VORN::List<Ref<RewardInfo>>::Empty(), row.contributionStart};
    for (auto& gift : Seasons::GiftsOf(row)) tier.RewardList.push_back(InfoOf(gift));
    list.RewardList.push_back(tier);
  }
  std::ranges::sort(list.RewardList, {}, [](auto& tier) { return tier->Contribution; });
  return list;
}

bool RaidRewards::Received::Has(int64_t circleId, int64_t rewardId) const {
  std::size_t times = 0;
  for (auto& [rewardedCircleId, ids] : RewardIds) {
    if (!std::ranges::count(ids, rewardId)) continue;
    if (rewardedCircleId == circleId || ++times == Circles::MaxJoined) return true;
  }
  return false;
}

ContributionRewardList RaidRewards::ListFor(const SeasonObzekt::Obzekt* season, int64_t circleId,
                                            int64_t contribution, const Received& received) {
  ContributionRewardList list{VORN::List<Ref<ContributionRewardInfo>>::Empty(), contribution};
  for (auto& row : MasterDataCollection::contributionRewardMaster.All()) {
    auto kind = base::ParseEnum<RewardContentType>(row.contentType);
    if (!season || !kind || row.groupId != season->contributionRewardGroupId) continue;
    auto state = received.Has(circleId, row.id)          ? ReciveState::Recived
                 : row.contributionStart <= contribution ? ReciveState::Receivable
                                                         : ReciveState::NotReceived;
    list.RewardList.push_back(ContributionRewardInfo{
        row.id, InfoOf({*kind, row.contentId, row.contentQuantity}), row.contributionStart, state});
  }
  return list;
}

ContributionRewardList RaidRewards::List(int64_t userId, int64_t circleId) const {
  auto raid = RaidFor(userId, circleId);
  return ListFor(SeasonOf(raid), circleId, ContributionOf(raid, userId), ReceivedBy(userId, raid.SeasonId));
}

int32_t RaidRewards::CountReceivable(int64_t userId, int64_t circleId) const {
  auto rewards = List(userId, circleId).RewardList;
  return int32_t(
      std::ranges::count(rewards, ReciveState::Receivable, [](auto& reward) { return reward->State; }));
}

VORN::List<Ref<RewardInfo>> RaidRewards::Send(int64_t userId, int64_t circleId,
                                              const ContributionRewardList& list,
                                              std::optional<int64_t> rewardId, Received& received) {
  auto sent = VORN::List<Ref<RewardInfo>>::Empty();
  for (auto& reward : list.RewardList) {
    if (reward->State != ReciveState::Receivable || reward->Id != rewardId.value_or(reward->Id)) continue;
    auto& content = *reward->Reward;
    presents_.Send(userId, {content.ContentType, content.ContentId, content.ContentQuantity},
                   "レイドの貢献度報酬");
    received.RewardIds[circleId].push_back(reward->Id);
    sent.push_back(reward->Reward);
  }
  return sent;
}

ReceiveCircleRewardResult RaidRewards::Receive(int64_t userId, int64_t circleId,
                                               std::optional<int64_t> rewardId) {
  return database_.Change([&] {
    // What was received in the last season is forgotten with the first reward of this one.
    SendRemaining(userId);
    auto received = ReceivedBy(userId, raids_.Get(circleId).SeasonId);
    ReceiveCircleRewardResult result{Send(userId, circleId, List(userId, circleId), rewardId, received)};
    if (rewardId && result.RewardList.empty())
      throw Refusal(FailedPrecondition, "この報酬は受け取れません。");
    received_.Put(userId, received);
    return result;
  });
}

void RaidRewards::SendRemaining(int64_t userId) {
  database_.Change([&] {
    Received received;
    for (auto& [season, circleId, contribution] : seasons_.TakeContributions(userId)) {
      if (received.SeasonId != season->id) received = ReceivedBy(userId, season->id);
      Send(userId, circleId, ListFor(season, circleId, contribution, received), std::nullopt, received);
    }
  });
}

}
