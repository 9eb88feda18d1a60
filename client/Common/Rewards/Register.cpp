#include "client/Common/Rewards/CircleRaidReceiveRewardContent.h"
#include "client/Common/Rewards/ReceiveItems.h"

namespace Vorn {

void RegisterCommonRewards() {
  using engine::RegisterComponent;
  RegisterComponent<CircleRaidReceiveRewardContent>("CircleRaidReceiveRewardContent");
  RegisterComponent<ReceiveItems>("ReceiveItems");
}

}
