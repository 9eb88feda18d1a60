#pragma once

#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/MissionService.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The row of one mission: its reward, its progress, and the button that receives it.
class MissionBer : public engine::Component {
public:
  engine::Handle<engine::Label> conditionText, countText, buttonText, timeLimitText;
  engine::Handle<engine::Button> receiveButton;
  engine::Handle<engine::Image> gauge;
  // The grey-out covers the button of a received mission.
  engine::Handle<engine::Object> completeMark, grayOut;
  engine::Handle<MultiIcon> rewardIcon;
  FIELDS(conditionText, countText, buttonText, timeLimitText, receiveButton, gauge, completeMark, grayOut,
         rewardIcon)

  std::function<void(const VORN::MissionInfo&, VORN::MissionCategory)> clickListener = [](auto&, auto) {};

  void CallAction() { callback_(mission_); }
  // Tells the click listener, and shows the row as received.
  void OnClickEvent();
  OPERATIONS(CallAction, OnClickEvent)

  // Once for each row.
  void Initialize();
  void SetUp(const VORN::MissionInfo& mission);
  void SetAction(std::function<void(const VORN::MissionInfo&)> callback) { callback_ = std::move(callback); }

private:
  void ShowReceived(bool isReceived);

  VORN::MissionInfo mission_;
  std::function<void(const VORN::MissionInfo&)> callback_ = [](auto&) {};
};

// A dialog body for one reward (missions/Reward).
class MissionDialogContent : public DialogContent {
public:
  engine::Handle<MultiIcon> icon;
  engine::Handle<engine::Label> countText, soldText;
  FIELDS(icon, countText, soldText)

  void SetUp(std::string_view contentType, int64_t num, bool isSold, int64_t contentId);
};

}
