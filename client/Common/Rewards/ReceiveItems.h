#pragma once

// The panel that shows what the player has just received, over the whole screen until it is tapped:
//
//   ReceiveItems::Create(*canvas).SetUp({ReceiveItemInfo::Of(reward)}, callback);

#include <functional>
#include <vector>

#include "core/Shared/Services/RewardInfo.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

struct ReceiveItemInfo {
  // The name of a RewardContentType.
  base::Text receiveItemType;
  int64_t receiveItemId = 0, receiveItemQuantity = 0;
  bool receiveItemIsSold = false;

  static ReceiveItemInfo Of(const VORN::RewardInfo& reward) {
    return {base::EnumName(reward.ContentType), reward.ContentId, reward.ContentQuantity, reward.IsSold};
  }
};

class ReceiveItems : public engine::Component {
public:
  static ReceiveItems& Create(engine::Object& parent);

  // Rows of three and of two MultiIcons.
  engine::Handle<engine::Object> topRewardIconContent, bottomRewardIconContent;
  engine::Handle<engine::Label> nameText;
  engine::Handle<engine::Object> soldText;
  engine::Handle<engine::Button> tapButton;
  FIELDS(topRewardIconContent, bottomRewardIconContent, nameText, soldText, tapButton)

  // Calls back, then hides the panel.
  void CallAction();
  OPERATIONS(CallAction)

  // More than five entries show none.
  void SetUp(const std::vector<ReceiveItemInfo>& info, std::function<void()> callback);

private:
  std::function<void()> callback_;
};

}
