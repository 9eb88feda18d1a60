#include "client/Common/Rewards/CircleRaidReceiveRewardContent.h"

namespace Vorn {

void CircleRaidReceiveRewardContent::SetDatum(const base::Text& text,
                                              const VORN::List<VORN::Ref<VORN::RewardInfo>>& rewards) {
  descriptionText->SetText(text);
  for (auto& reward : rewards) {
    if (!reward) continue;
    auto& tile = *rewardIcon->Owner().Copy(rewardIcon->Owner().Parent()).Get<MultiIcon>();
    tile.SetDatum(base::EnumName(reward->ContentType), reward->ContentId);
    tile.SetQuantity(reward->ContentQuantity);
    // A reward without a picture leaves no gap.
    tile.Owner().SetActive(tile.ShownIcon() != nullptr);
  }
}

}
