#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Rewards/AllGetDialogContent.h"
#include "client/Common/Rewards/CircleRaidReceiveRewardContent.h"
#include "client/Common/Rewards/ReceiveItems.h"

namespace Vorn {

void RegisterCommonRewards() {
  using engine::RegisterComponent;
  RegisterComponent<AllGetDialogContent>("AllGetDialogContent");
  RegisterComponent<CircleRaidReceiveRewardContent>("CircleRaidReceiveRewardContent");
  RegisterComponent<ReceiveItems>("ReceiveItems");
}

}
