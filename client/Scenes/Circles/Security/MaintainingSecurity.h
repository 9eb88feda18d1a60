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
  void SetClickEvent(Callback<ReactionInfo> action) { onClickReactionEvent_ = std::move(action); }

private:
  Callback<ReactionInfo> onClickReactionEvent_;
  ReactionInfo info_;
};

// Its children are the chips.
class ReactionGroup : public engine::Component {
public:
  void SetData(const std::vector<ReactionInfo>& reactions);
  void SetClickEvent(Callback<ReactionInfo> action) { onClickEvent_ = std::move(action); }
  void OnClick(const ReactionInfo& info) {
    if (onClickEvent_) onClickEvent_(info);
  }

private:
  Callback<ReactionInfo> onClickEvent_;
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

// What an entry shows in one of its states. The views' buttons call the item above them.
class MaintainingSecurityItemBase : public engine::Component {
public:
  engine::Handle<engine::Label> stageName;
  engine::Handle<CaptionLabel> needTotalStrength;
  engine::Handle<DifficultyLevelGroup> levelGroup;
  FIELDS(stageName, needTotalStrength, levelGroup)

  virtual void SetDatum(const MaintainingSecurityInfo& info);
};

class MaintainingSecurityItemReady : public MaintainingSecurityItemBase {
public:
  engine::Handle<MaintainingSecurityRewardObjectGroup> rewardGroup;
  BASE(MaintainingSecurityItemBase)
  FIELDS(rewardGroup)

  void SetDatum(const MaintainingSecurityInfo& info) override;
};

class MaintainingSecurityItemStanby : public MaintainingSecurityItemBase {
public:
  engine::Handle<engine::Label> playerName, message;
  engine::Handle<PlayerIcon> icon;
  BASE(MaintainingSecurityItemBase)
  FIELDS(playerName, message, icon)

  void SetDatum(const MaintainingSecurityInfo& info) override;
};

class MaintainingSecurityItemWaitingForComplete : public MaintainingSecurityItemStanby {
public:
  BASE(MaintainingSecurityItemStanby)
};

// What can be done with an entry. It is handed from the screen down to the items.
struct MaintainingSecurityActions {
  Callback<MaintainingSecurityInfo> OnClickStart, OnClickJoin, OnClickJoinMembers, OnClickRewards;
  std::function<void(const MaintainingSecurityInfo&, const ReactionInfo&)> OnClickReaction;
};

class MaintainingSecurityItem : public engine::Component {
public:
  engine::Handle<MaintainingSecurityItemBase> readyObject, stanbyObject, waitingForCompleteObject;
  engine::Handle<ReactionGroup> reactionGroup;
  engine::Handle<engine::Object> rewardsButton;
  FIELDS(readyObject, stanbyObject, waitingForCompleteObject, reactionGroup, rewardsButton)

  void OnClickStart() { actions_.OnClickStart(info_); }
  void OnClickJoin() { actions_.OnClickJoin(info_); }
  void OnClickJoinMembers() { actions_.OnClickJoinMembers(info_); }
  void OnClickRewards() { actions_.OnClickRewards(info_); }
  void OnClickReaction(const ReactionInfo& reaction) { actions_.OnClickReaction(info_, reaction); }
  OPERATIONS(OnClickStart, OnClickJoin, OnClickJoinMembers, OnClickRewards)

  // All five actions must be set.
  void Initialize(MaintainingSecurityActions actions);
  void SetDatum(MaintainingSecurityInfo info);

private:
  MaintainingSecurityActions actions_;
  MaintainingSecurityInfo info_;
};

class MaintainingSecurityScroll : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scroll;
  FIELDS(scroll)

  void CreateTable(const MaintainingSecurityInfos& infos, const MaintainingSecurityActions& actions);
};

class MaintainingSecurityContent : public engine::Component {
public:
  engine::Handle<MaintainingSecurityScroll> scroll;
  FIELDS(scroll)

  void Initialize(MaintainingSecurityActions actions) { actions_ = std::move(actions); }
  void SetData(const MaintainingSecurityInfos& infos) { scroll->CreateTable(infos, actions_); }

private:
  MaintainingSecurityActions actions_;
};

class CircleMaintainingSecurity : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  engine::Handle<MaintainingSecurityContent> content;
  FIELDS(content)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  void OnStarted() override;

private:
  MaintainingSecurityInfos infos_;
};

}
