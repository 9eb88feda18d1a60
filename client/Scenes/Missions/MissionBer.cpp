#include "client/Scenes/Missions/MissionBer.h"

#include "base/Format.h"

namespace Vorn {

void MissionBer::Initialize() {
  receiveButton->clicked.Add(Life(), [this] { CallAction(); });
}

void MissionBer::SetUp(const VORN::MissionInfo& mission) {
  mission_ = mission;
  conditionText->SetText(mission.Text);
  countText->SetText(base::Format("{0}/{1}", mission.CurrentValue, mission.ConditionValue));
  rewardIcon->Owner().SetActive(bool(mission.RewardInfo));
  if (auto& reward = mission.RewardInfo) {
    rewardIcon->SetDatum(base::EnumName(reward->ContentType), reward->ContentId);
    rewardIcon->SetQuantity(reward->ContentQuantity);
  }
  auto share = mission.ConditionValue == 0 ? 1 : float(mission.CurrentValue) / float(mission.ConditionValue);
  gauge->SetFill(std::clamp(share, 0.0f, 1.0f));
  completeMark->SetActive(mission.CurrentValue >= mission.ConditionValue);
  ShowReceived(mission.IsReceivedItem);
  receiveButton->SetInteractable(mission.CanReceiveItem());
}

void MissionBer::OnClickEvent() {
  clickListener(mission_, mission_.Category);
  ShowReceived(true);
  timeLimitText->Owner().SetActive(false);
}

void MissionBer::ShowReceived(bool isReceived) {
  grayOut->SetActive(isReceived);
  buttonText->SetText(isReceived ? "受取済み" : "受取");
}

void MissionDialogContent::SetUp(std::string_view contentType, int64_t num, bool isSold, int64_t contentId) {
  icon->SetDatum(contentType, contentId);
  countText->SetText(base::Format("×{0}", num));
  soldText->Owner().SetActive(isSold);
}

}
