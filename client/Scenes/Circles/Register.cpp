#include "client/Scenes/Circles/Developer/TestCircleClass.h"
#include "client/Scenes/Circles/Home/CircleHome.h"
#include "client/Scenes/Circles/Home/CircleMenuContent.h"
#include "client/Scenes/Circles/List/CircleChatList.h"
#include "client/Scenes/Circles/Members/MemberScreens.h"
#include "client/Scenes/Circles/Profile/CircleEditDialogs.h"
#include "client/Scenes/Circles/Profile/CircleProfile.h"
#include "client/Scenes/Circles/Security/MaintainingSecurity.h"

namespace Vorn {

void RegisterScenesCircles() {
  using engine::RegisterComponent;
  RegisterComponent<ChatListPrefab>("ChatListPrefab");
  RegisterComponent<CirclCreate>("CirclCreate");
  RegisterComponent<CircleChatList>("CircleChatList");
  RegisterComponent<CircleChatNotification>("CircleChatNotification");
  RegisterComponent<CircleController>("CircleController");
  RegisterComponent<CircleHashTag>("CircleHashTag");
  RegisterComponent<CircleHashTagGroup>("CircleHashTagGroup");
  RegisterComponent<CircleHashTagWithButton>("CircleHashTagWithButton");
  RegisterComponent<CircleHome>("CircleHome");
  RegisterComponent<CircleIconButton>("CircleIconButton");
  RegisterComponent<CircleIconDialog>("CircleIconDialog");
  RegisterComponent<CircleMaintainingSecurity>("CircleMaintainingSecurity");
  RegisterComponent<CircleMemberList>("CircleMemberList");
  RegisterComponent<CircleMenuContent>("CircleMenuContent");
  RegisterComponent<CircleProfile>("CircleProfile");
  RegisterComponent<CircleProfileEdit>("CircleProfileEdit");
  RegisterComponent<CircleRecommendPrefab>("CircleRecommendPrefab");
  RegisterComponent<CircleSearchConditionsView>("CircleSearchConditionsView");
  RegisterComponent<CircleSearchContent>("CircleSearchContent");
  RegisterComponent<CircleSearchNameView>("CircleSearchNameView");
  RegisterComponent<CircleSearchTagView>("CircleSearchTagView");
  RegisterComponent<CircleSetting>("CircleSetting");
  RegisterComponent<CircleSuggestion>("CircleSuggestion");
  RegisterComponent<CircleTagEditContent>("CircleTagEditContent");
  RegisterComponent<CircleTestScene>("CircleTestScene");
  RegisterComponent<Expulsion>("Expulsion");
  RegisterComponent<MaintainingSecurityContent>("MaintainingSecurityContent");
  RegisterComponent<MaintainingSecurityItem>("MaintainingSecurityItem");
  RegisterComponent<MaintainingSecurityItemReady>("MaintainingSecurityItemReady");
  RegisterComponent<MaintainingSecurityItemStanby>("MaintainingSecurityItemStanby");
  RegisterComponent<MaintainingSecurityItemWaitingForComplete>("MaintainingSecurityItemWaitingForComplete");
  RegisterComponent<MaintainingSecurityRewardObject>("MaintainingSecurityRewardObject");
  RegisterComponent<MaintainingSecurityRewardObjectGroup>("MaintainingSecurityRewardObjectGroup");
  RegisterComponent<MaintainingSecurityScroll>("MaintainingSecurityScroll");
  RegisterComponent<MembershipApplication>("MembershipApplication");
  RegisterComponent<Reaction>("Reaction");
  RegisterComponent<ReactionGroup>("ReactionGroup");
  RegisterComponent<RoleManagement>("RoleManagement");
  RegisterComponent<TestCircleClass>("TestCircleClass");
}

}
