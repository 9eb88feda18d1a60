#include "client/Common/Gauges/Badge.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/RaidViews/RaidHeader.h"
#include "client/Common/RaidViews/RaidRewardContents.h"

namespace Vorn {

void RegisterCommonRaidViews() {
  using engine::RegisterComponent;
  RegisterComponent<CircleRaidContributionRewardContent>("CircleRaidContributionRewardContent");
  RegisterComponent<CircleRaidSeasonRewardContent>("CircleRaidSeasonRewardContent");
  RegisterComponent<ContributionRewardItem>("ContributionRewardItem");
  RegisterComponent<RaidHeader>("RaidHeader");
  RegisterComponent<RaidStageInfoView>("RaidStageInfoView");
  RegisterComponent<RankingPlayerInfo>("RankingPlayerInfo");
  RegisterComponent<RankingPlayerView>("RankingPlayerView");
  RegisterComponent<SeasonRewardItem>("SeasonRewardItem");
}

}
