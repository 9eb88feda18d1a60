#include "client/Common/Rewards/CircleRaidReceiveRewardContent.h"

namespace Vorn {

void RegisterCommonRewards() {
  engine::RegisterComponent<CircleRaidReceiveRewardContent>("CircleRaidReceiveRewardContent");
}

}
