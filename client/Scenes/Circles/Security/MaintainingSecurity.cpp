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
  auto id = &ReactionInfo::ReactionId;
  ShowEntries<Reaction>(Owner(), reactions, id, [this](Reaction& chip, auto& reaction) {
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
  info_ = info;
  stageName->SetText(info.StageName);
  needTotalStrength->SetValue(base::Format("{0:N0}", info.NeedTotalStrength));
  levelGroup->SetLevel(info.DifficultyLevel);
}

void MaintainingSecurityItemReady::SetDatum(const MaintainingSecurityInfo& info) {
  MaintainingSecurityItemBase::SetDatum(info);
  rewardGroup->SetData(info.Rewards);
}

void MaintainingSecurityItemStarted::SetDatum(const MaintainingSecurityInfo& info) {
  MaintainingSecurityItemBase::SetDatum(info);
  playerName->SetText(info.PlayerName);
  icon->SetImage(info.PlayerIconId);
  icon->SetFrame(0);
  message->SetText(CircleUtility::Shortened(info.Message, 18));
}

void MaintainingSecurityItem::Initialize() {
  readyObject->SetClickStartEvent([this](auto& info) { OnClickStart(info); });
  stanbyObject->SetClickJoinEvent([this](auto& info) { OnClickJoin(info); });
  waitingForCompleteObject->SetClickJoinMemebersEvent([this](auto& info) { OnClickJoinMembers(info); });
  reactionGroup->SetClickEvent([this](auto& reaction) { OnClickReaction(reaction); });
}

void MaintainingSecurityItem::SetDatum(MaintainingSecurityInfo info) {
  using enum MaintainingSecurityState;
  info_ = std::move(info);
  auto showIn = [this](MaintainingSecurityState state, MaintainingSecurityItemBase& view) {
    view.Owner().SetActive(info_.State == state);
    if (info_.State == state) view.SetDatum(info_);
  };
  showIn(Ready, *readyObject);
  showIn(Stanby, *stanbyObject);
  showIn(WaitingForComplete, *waitingForCompleteObject);
  bool isUnderWay = info_.State == Stanby || info_.State == WaitingForComplete;
  reactionGroup->Owner().SetActive(isUnderWay);
  rewardsButton->SetActive(isUnderWay);
  if (isUnderWay) reactionGroup->SetData(info_.Reactions);
}

void MaintainingSecurityScroll::CreateTable(const MaintainingSecurityInfos& infos) {
  auto id = &MaintainingSecurityInfo::StageName;
  ShowEntries<MaintainingSecurityItem>(*scroll->content, infos, id, [this](auto& item, auto& info) {
    item.Initialize();
    PassOn(item, *this);
    item.SetDatum(info);
  });
}

void CircleMaintainingSecurity::ReceiveBridgeData(const base::Any& bridgeData) {
  if (auto* infos = bridgeData.As<MaintainingSecurityInfos>()) infos_ = *infos;
}

void CircleMaintainingSecurity::OnStart() {
  content->Initialize();
  MaintainingSecurityEvents::PassOn(*content, *this);
  content->SetData(infos_);
  SetClickPlaySeEvent();
}

}
