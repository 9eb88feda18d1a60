#pragma once

// The circle's security missions: stages that members start, join and follow to their end. The feature is not
// finished. The screen shows the list that it is handed, and each action only says that it is still to be
// done.

#include "client/Common/Icons/PlayerIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/Parts/DifficultyLevelGroup.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "client/Scenes/Circles/Security/MaintainingSecurityInfo.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

// A chip that counts the members who have reacted alike.
class Reaction : public engine::Component {
public:
  engine::Handle<engine::Label> count;
  FIELDS(count)

  void OnClick() {
    if (onClickReactionEvent_) onClickReactionEvent_(info_);
  }
  OPERATIONS(OnClick)

  void SetDatum(ReactionInfo info);
  void SetClickEvent(std::function<void(const ReactionInfo&)> action) {
    onClickReactionEvent_ = std::move(action);
  }

private:
  std::function<void(const ReactionInfo&)> onClickReactionEvent_;
  ReactionInfo info_;
};

// Its children are the chips.
class ReactionGroup : public engine::Component {
public:
  void SetData(const std::vector<ReactionInfo>& reactions);
  void SetClickEvent(std::function<void(const ReactionInfo&)> action) { onClickEvent_ = std::move(action); }
  void OnClick(const ReactionInfo& info) {
    if (onClickEvent_) onClickEvent_(info);
  }

private:
  std::function<void(const ReactionInfo&)> onClickEvent_;
};

class MaintainingSecurityRewardObject : public engine::Component {
public:
  engine::Handle<engine::Label> needJoinCount;
  FIELDS(needJoinCount)

  void SetDatum(const MaintainingSecurityReward& reward);
};

// Rewards beyond the number of its objects are not shown.
class MaintainingSecurityRewardObjectGroup : public engine::Component {
public:
  std::vector<engine::Handle<MaintainingSecurityRewardObject>> rewardObjects;
  FIELDS(rewardObjects)

  void SetData(const std::vector<MaintainingSecurityReward>& rewards);
};

// What an entry shows in one of its states.
class MaintainingSecurityItemBase : public engine::Component {
public:
  engine::Handle<engine::Label> stageName;
  engine::Handle<CaptionLabel> needTotalStrength;
  engine::Handle<DifficultyLevelGroup> levelGroup;
  FIELDS(stageName, needTotalStrength, levelGroup)

  virtual void SetDatum(const MaintainingSecurityInfo& info);

protected:
  MaintainingSecurityInfo info_;
};

class MaintainingSecurityItemReady : public MaintainingSecurityItemBase {
public:
  engine::Handle<MaintainingSecurityRewardObjectGroup> rewardGroup;
  BASE(MaintainingSecurityItemBase)
  FIELDS(rewardGroup)

  void OnClickStart() { onClickStartEvent_(info_); }
  OPERATIONS(OnClickStart)

  void SetDatum(const MaintainingSecurityInfo& info) override;
  void SetClickStartEvent(std::function<void(const MaintainingSecurityInfo&)> action) {
    onClickStartEvent_ = std::move(action);
  }

private:
  std::function<void(const MaintainingSecurityInfo&)> onClickStartEvent_ = [](auto&) {};
};

// Names the member who has started the mission.
class MaintainingSecurityItemStarted : public MaintainingSecurityItemBase {
public:
  engine::Handle<engine::Label> playerName, message;
  engine::Handle<PlayerIcon> icon;
  BASE(MaintainingSecurityItemBase)
  FIELDS(playerName, message, icon)

  void SetDatum(const MaintainingSecurityInfo& info) override;
};

class MaintainingSecurityItemStanby : public MaintainingSecurityItemStarted {
public:
  BASE(MaintainingSecurityItemStarted)

  void OnClickJoin() { onClickJoinEvent_(info_); }
  OPERATIONS(OnClickJoin)
  void SetClickJoinEvent(std::function<void(const MaintainingSecurityInfo&)> action) {
    onClickJoinEvent_ = std::move(action);
  }

private:
  std::function<void(const MaintainingSecurityInfo&)> onClickJoinEvent_ = [](auto&) {};
};

class MaintainingSecurityItemWaitingForComplete : public MaintainingSecurityItemStarted {
public:
  BASE(MaintainingSecurityItemStarted)

  void OnClickJoinMembers() { onClickJoinMembersEvent_(info_); }
  OPERATIONS(OnClickJoinMembers)
  void SetClickJoinMemebersEvent(std::function<void(const MaintainingSecurityInfo&)> action) {
    onClickJoinMembersEvent_ = std::move(action);
  }

private:
  std::function<void(const MaintainingSecurityInfo&)> onClickJoinMembersEvent_ = [](auto&) {};
};

// What happens when something of an entry is tapped. The item, the list and its frame each have these
// actions, which do nothing until they are set, and pass a tap on to the one above.
class MaintainingSecurityEvents {
public:
  using Info = MaintainingSecurityInfo;
  using ReactionAction = std::function<void(const Info&, const ReactionInfo&)>;

  void SetClickStartEvent(std::function<void(const Info&)> action) { onClickStartEvent_ = std::move(action); }
  void SetClickJoinEvent(std::function<void(const Info&)> action) { onClickJoinEvent_ = std::move(action); }
  void SetClickJoinMembersEvent(std::function<void(const Info&)> action) {
    onClickJoinMembersEvent_ = std::move(action);
  }
  void SetClickRewardsEvent(std::function<void(const Info&)> action) {
    onClickRewardsEvent_ = std::move(action);
  }
  void SetClickReactionEvent(ReactionAction action) { onClickReactionEvent_ = std::move(action); }

  void OnClickStart(const Info& info) { onClickStartEvent_(info); }
  void OnClickJoin(const Info& info) { onClickJoinEvent_(info); }
  void OnClickJoinMembers(const Info& info) { onClickJoinMembersEvent_(info); }
  void OnClickRewards(const Info& info) { onClickRewardsEvent_(info); }
  void OnClickReaction(const Info& info, const ReactionInfo& reaction) {
    onClickReactionEvent_(info, reaction);
  }

  // Each tap on something of `lower` is passed to `upper`, which must outlive it.
  template <class Upper> static void PassOn(MaintainingSecurityEvents& lower, Upper& upper) {
    lower.SetClickStartEvent([&upper](auto& info) { upper.OnClickStart(info); });
    lower.SetClickJoinEvent([&upper](auto& info) { upper.OnClickJoin(info); });
    lower.SetClickJoinMembersEvent([&upper](auto& info) { upper.OnClickJoinMembers(info); });
    lower.SetClickRewardsEvent([&upper](auto& info) { upper.OnClickRewards(info); });
    lower.SetClickReactionEvent(
        [&upper](auto& info, auto& reaction) { upper.OnClickReaction(info, reaction); });
  }

private:
  std::function<void(const Info&)> onClickStartEvent_ = [](auto&) {}, onClickJoinEvent_ = onClickStartEvent_,
                                   onClickJoinMembersEvent_ = onClickStartEvent_,
                                   onClickRewardsEvent_ = onClickStartEvent_;
  ReactionAction onClickReactionEvent_ = [](auto&, auto&) {};
};

class MaintainingSecurityItem : public engine::Component, public MaintainingSecurityEvents {
public:
  engine::Handle<MaintainingSecurityItemReady> readyObject;
  engine::Handle<MaintainingSecurityItemStanby> stanbyObject;
  engine::Handle<MaintainingSecurityItemWaitingForComplete> waitingForCompleteObject;
  engine::Handle<ReactionGroup> reactionGroup;
  engine::Handle<engine::Object> rewardsButton;
  FIELDS(readyObject, stanbyObject, waitingForCompleteObject, reactionGroup, rewardsButton)

  void OnClickRewards() { MaintainingSecurityEvents::OnClickRewards(info_); }
  void OnClickReaction(const ReactionInfo& reaction) {
    MaintainingSecurityEvents::OnClickReaction(info_, reaction);
  }
  OPERATIONS(OnClickRewards)

  void Initialize();
  void SetDatum(MaintainingSecurityInfo info);
  void SetClickJoinMembers(std::function<void(const Info&)> action) {
    SetClickJoinMembersEvent(std::move(action));
  }
  void SetClickRewards(std::function<void(const Info&)> action) { SetClickRewardsEvent(std::move(action)); }
  void SetClickReaction(ReactionAction action) { SetClickReactionEvent(std::move(action)); }

private:
  MaintainingSecurityInfo info_;
};

class MaintainingSecurityScroll : public engine::Component, public MaintainingSecurityEvents {
public:
  engine::Handle<engine::ScrollView> scroll;
  FIELDS(scroll)

  void CreateTable(const MaintainingSecurityInfos& infos);
};

class MaintainingSecurityContent : public engine::Component, public MaintainingSecurityEvents {
public:
  engine::Handle<MaintainingSecurityScroll> scroll;
  FIELDS(scroll)

  void Initialize() { PassOn(*scroll, *this); }
  void SetData(const MaintainingSecurityInfos& infos) { scroll->CreateTable(infos); }
};

class CircleMaintainingSecurity : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  engine::Handle<MaintainingSecurityContent> content;
  FIELDS(content)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  void OnStart() override;

  void OnClickStart(const MaintainingSecurityInfo&) { Say("TODO: 開始が押されたときの処理"); }
  void OnClickJoin(const MaintainingSecurityInfo&) { Say("TODO: 参加が押されたときの処理"); }
  void OnClickJoinMembers(const MaintainingSecurityInfo&) { Say("TODO: 参加メンバーが押されたときの処理"); }
  void OnClickRewards(const MaintainingSecurityInfo&) { Say("TODO: 報酬が押されたときの処理"); }
  void OnClickReaction(const MaintainingSecurityInfo&, const ReactionInfo&) {
    Say("TODO: リアクションが押されたときの処理");
  }

private:
  engine::Routine<> Load() override { co_return; }
  static void Say(const char* text) { ShowResult("情報", text); }

  MaintainingSecurityInfos infos_;
};

}
