#pragma once

#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

// What the last season of raids has brought: a sentence, and a tile for each reward.
class CircleRaidReceiveRewardContent : public DialogContent {
public:
  engine::Handle<engine::Label> descriptionText;
  // The hidden tile of which the others are copies.
  engine::Handle<MultiIcon> rewardIcon;
  FIELDS(descriptionText, rewardIcon)

  void SetDatum(const base::Text& text, const VORN::List<VORN::Ref<VORN::RewardInfo>>& rewards);
};

}
