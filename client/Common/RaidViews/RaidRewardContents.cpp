#include "client/Common/RaidViews/RaidRewardContents.h"

#include <algorithm>

#include "base/Format.h"
#include "base/StableSort.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Rewards/AllGetDialogContent.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

using namespace VORN;

namespace {

void ShowReward(MultiIcon& icon, const Ref<RewardInfo>& reward) {
  icon.SetDatum(std::string(base::EnumName(reward->ContentType)), reward->ContentId);
  icon.SetQuantity(reward->ContentQuantity);
}

bool IsReceivable(const Ref<ContributionRewardInfo>& reward) {
  return reward->State == ReciveState::Receivable;
}

}

void SeasonRewardItem::Setup(const SeasonRewardInfo& tier) {
  contributionText->SetText(base::ToText(tier.Contribution, "N0"));
  ShowEntries<MultiIcon>(*iconParent, tier.RewardList, &RewardInfo::ContentId, ShowReward);
}

void CircleRaidSeasonRewardContent::SetDatum(const SeasonRewardList& list) {
  contributionText->SetText(base::ToText(list.CurrentCircleContribution, "N0"));
  ShowEntries<SeasonRewardItem>(*itemParent, list.RewardList, &SeasonRewardInfo::Contribution,
                                [](auto& item, auto& tier) { item.Setup(*tier); });
  Ref<SeasonRewardInfo> reached;
  for (auto& tier : list.RewardList) {
    if (tier->Contribution < list.CurrentCircleContribution) reached = tier;
  }
  currentItem->Owner().SetActive(bool(reached));
  noTierText->SetActive(!reached);
  if (reached) currentItem->Setup(*reached);
}

void ContributionRewardItem::Setup(const Reward& reward, std::function<void(const Reward&)> action) {
  reward_ = reward;
  _callback = std::move(action);
  ShowReward(*icon, reward->Reward);
  contributionText->SetText(base::ToText(reward->Contribution, "N0"));
  nameText->SetText(CircleUtility::ConvertRewardNameText(*reward->Reward));
  if (reward->State < ReciveState::Recived || reward->State > ReciveState::Receivable) return;
  bool isReceived = reward->State == ReciveState::Recived;
  getButton->SetInteractable(IsReceivable(reward));
  getCaption->SetText(isReceived ? "獲得済" : "獲得");
  receivedMark->SetActive(isReceived);
}

void CircleRaidContributionRewardContent::SetDatum(Ref<ContributionRewardList> list) {
  _contributionList = list;
  receiveAllButton->SetInteractable(std::ranges::any_of(list->RewardList, IsReceivable));
  contributionText->SetText(base::ToText(list->CurrentContribution, "N0"));
  auto rewards = list->RewardList;
  base::StableSortBy(rewards, [](auto& reward) {
    return std::tuple(!IsReceivable(reward), reward->State != ReciveState::NotReceived, reward->Contribution);
  });
  ShowEntries<ContributionRewardItem>(*itemParent, rewards, [this](auto& item, auto& reward) {
    item.Setup(reward, [this](auto& wanted) { ReceiveReward(wanted); });
  });
}

void CircleRaidContributionRewardContent::OnFrame() {
  auto& list = Delivery::Circle::SelectCircleContributionRewards();
  if (list && list != _contributionList) SetDatum(list);
}

void CircleRaidContributionRewardContent::ReceiveReward(const ContributionRewardItem::Reward& reward) {
  if (!receiving_.IsRunning()) receiving_ = Start(Receive(reward->Id));
}

void CircleRaidContributionRewardContent::OnClickAllReceiveContributionReward() {
  if (!receiving_.IsRunning()) receiving_ = Start(Receive({}));
}

engine::Routine<> CircleRaidContributionRewardContent::Receive(std::optional<int64_t> rewardId) {
  Loading busy;
  int64_t circleId = Delivery::Circle::SelectCircleID();
  auto received = co_await (rewardId ? CircleRaidApi::ReceiveContributionReward(circleId, *rewardId)
                                     : CircleRaidApi::ReciveAllContributionReward(circleId));
  if (!received) {
    // It may have been received all the same. The dialog that tells of the failure hides this one, whose
    // routines end with that, so its owner fetches the list.
    CallAction();
    co_return WebApiFailed();
  }
  for (auto& reward : _contributionList->RewardList) {
    if (IsReceivable(reward) && reward->Id == rewardId.value_or(reward->Id))
      reward->State = ReciveState::Recived;
  }
  ShowReceived(*received);
}

void CircleRaidContributionRewardContent::ShowReceived(const ReceiveCircleRewardResult& result) {
  SetDatum(_contributionList);
  auto& body = AllGetDialogContent::Create();
  body.Setup(result.RewardList, true, "プレゼント");
  auto onClose = Bound(*this, [this](Dialog&) { CallAction(); });
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("獲得報酬", {{0, "戻る"}}, nullptr, onClose),
                                        body);
}

}
