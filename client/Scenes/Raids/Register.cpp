#include "client/Common/CardViews/PartyView.h"
#include "client/Common/Honors/Honor.h"
#include "client/Common/Icons/EntryPlayerIcon.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/RewardItemIcon.h"
#include "client/Common/Members/CircleMemberItem.h"
#include "client/Scenes/Raids/Developer/RoomScenes.h"
#include "client/Scenes/Raids/Developer/TestCircleRaidSceneController.h"
#include "client/Scenes/Raids/Lobby/CircleRaidStanby.h"
#include "client/Scenes/Raids/Lobby/RaidInvite.h"
#include "client/Scenes/Raids/Status/CircleRaid.h"

namespace Vorn {

void RegisterScenesRaids() {
  using engine::RegisterComponent;
  RegisterComponent<BattleRewardDialog>("BattleRewardDialog");
  RegisterComponent<BattleRewardItem>("BattleRewardItem");
  RegisterComponent<CircleBattle>("CircleBattle");
  RegisterComponent<CircleRaid>("CircleRaid");
  RegisterComponent<CircleRaidBoss>("CircleRaidBoss");
  RegisterComponent<CircleRaidNotification>("CircleRaidNotification");
  RegisterComponent<CircleRaidQuest>("CircleRaidQuest");
  RegisterComponent<CircleRaidStanby>("CircleRaidStanby");
  RegisterComponent<EntryPlayerCell>("EntryPlayerCell");
  RegisterComponent<EntryPlayerContent>("EntryPlayerContent");
  RegisterComponent<EntryPlayerLlist>("EntryPlayerLlist");
  RegisterComponent<EntryPlayerStateView>("EntryPlayerStateView");
  RegisterComponent<InviteCheckDialog>("InviteCheckDialog");
  RegisterComponent<PartyEditFooter>("PartyEditFooter");
  RegisterComponent<PlayerItem>("PlayerItem");
  RegisterComponent<PlayerNamePanel>("PlayerNamePanel");
  RegisterComponent<RaidDifficultyCell>("RaidDifficultyCell");
  RegisterComponent<RaidDifficultyLabel>("RaidDifficultyLabel");
  RegisterComponent<RaidDifficultySelectContent>("RaidDifficultySelectContent");
  RegisterComponent<RaidDifficultySelectScroll>("RaidDifficultySelectScroll");
  RegisterComponent<RaidEnemyScroll>("RaidEnemyScroll");
  RegisterComponent<RaidInviteContent>("RaidInviteContent");
  RegisterComponent<RaidInviteMemberCell>("RaidInviteMemberCell");
  RegisterComponent<RaidInviteMemberItem>("RaidInviteMemberItem");
  RegisterComponent<RaidRoomCell>("RaidRoomCell");
  RegisterComponent<RaidRoomCreateButton>("RaidRoomCreateButton");
  RegisterComponent<RaidRoomListContent>("RaidRoomListContent");
  RegisterComponent<RaidRoomListScroll>("RaidRoomListScroll");
  RegisterComponent<RaidStanbyContent>("RaidStanbyContent");
  RegisterComponent<RoomController>("RoomController");
  RegisterComponent<RoomItem>("RoomItem");
  RegisterComponent<RoomListController>("RoomListController");
  RegisterComponent<TestCircleRaidSceneController>("TestCircleRaidSceneController");
}

}
