#include "client/Scenes/Circles/Security/MaintainingSecurity.h"

#include "base/Format.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void Reaction::SetDatum(ReactionInfo info) {
  info_ = std::move(info);
  count->SetText(base::Format("{0}", info_.ReactionMembers.size()));
}

void ReactionGroup::SetData(const std::vector<ReactionInfo>& reactions) {
  ShowEntries<Reaction>(Owner(), reactions, [this](Reaction& chip, auto& reaction) {
    chip.SetClickEvent([this](auto& info) { OnClick(info); });
    chip.SetDatum(reaction);
  });
}

void MaintainingSecurityRewardObject::SetDatum(const MaintainingSecurityReward& reward) {
  needJoinCount->SetText(base::Format("{0}人参加", reward.NeedJoinCount));
}

void MaintainingSecurityRewardObjectGroup::SetData(const std::vector<MaintainingSecurityReward>& rewards) {
  for (std::size_t i = 0; i < rewardObjects.size(); ++i) {
    rewardObjects[i]->Owner().SetActive(i < rewards.size());
    if (i < rewards.size()) rewardObjects[i]->SetDatum(rewards[i]);
  }
}

void MaintainingSecurityItemBase::SetDatum(const MaintainingSecurityInfo& info) {
  stageName->SetText(info.StageName);
  needTotalStrength->SetValue(base::Format("{0:N0}", info.NeedTotalStrength));
  levelGroup->SetLevel(info.DifficultyLevel);
}

void MaintainingSecurityItemReady::SetDatum(const MaintainingSecurityInfo& info) {
  MaintainingSecurityItemBase::SetDatum(info);
  rewardGroup->SetData(info.Rewards);
}

void MaintainingSecurityItemStanby::SetDatum(const MaintainingSecurityInfo& info) {
  MaintainingSecurityItemBase::SetDatum(info);
  playerName->SetText(info.PlayerName);
  icon->SetImage(info.PlayerIconId);
  icon->SetFrame(0);
  message->SetText(CircleUtility::Shortened(info.Message, 18));
}

void MaintainingSecurityItem::Initialize(MaintainingSecurityActions actions) {
  actions_ = std::move(actions);
  reactionGroup->SetClickEvent([this](auto& reaction) { OnClickReaction(reaction); });
}

void MaintainingSecurityItem::SetDatum(MaintainingSecurityInfo info) {
  using enum MaintainingSecurityState;
  info_ = std::move(info);
  for (auto& [state, view] : {std::pair(Ready, readyObject), std::pair(Stanby, stanbyObject),
                              std::pair(WaitingForComplete, waitingForCompleteObject)}) {
    view->Owner().SetActive(info_.State == state);
    if (info_.State == state) view->SetDatum(info_);
  }
  bool isUnderWay = info_.State == Stanby || info_.State == WaitingForComplete;
  reactionGroup->Owner().SetActive(isUnderWay);
  rewardsButton->SetActive(isUnderWay);
  if (isUnderWay) reactionGroup->SetData(info_.Reactions);
}

void MaintainingSecurityScroll::CreateTable(const MaintainingSecurityInfos& infos,
                                            const MaintainingSecurityActions& actions) {
  ShowEntries<MaintainingSecurityItem>(*scroll->content, infos, [&](auto& item, auto& info) {
    item.Initialize(actions);
    item.SetDatum(info);
  });
}

void CircleMaintainingSecurity::ReceiveBridgeData(const base::Any& bridgeData) {
  if (auto* infos = bridgeData.As<MaintainingSecurityInfos>()) infos_ = *infos;
}

void CircleMaintainingSecurity::OnStarted() {
  auto say = [](const char* text) { return [text](auto&...) { ShowResult("情報", text); }; };
  content->Initialize({.OnClickStart = say("TODO: 開始が押されたときの処理"),
                       .OnClickJoin = say("TODO: 参加が押されたときの処理"),
                       .OnClickJoinMembers = say("TODO: 参加メンバーが押されたときの処理"),
                       .OnClickRewards = say("TODO: 報酬が押されたときの処理"),
                       .OnClickReaction = say("TODO: リアクションが押されたときの処理")});
  content->SetData(infos_);
  SetClickPlaySeEvent();
}

}
