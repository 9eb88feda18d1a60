#include "client/Scenes/Profile/UserProfileController.h"

#include "client/Frame/BackScene.h"
#include "client/Loader/Bundles.h"
#include "client/Scenes/Profile/UserProfileContent.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

constexpr const char* Greeting = "voice42";

}

void UserProfileController::ListupPrefetchAsset(const Vorn::BridgeData&) {
  for (auto* bundle :
       {Bundles::PlayerIcon, Bundles::PlayerFrame, Bundles::CircleIcon, Bundles::CardIcon, Bundles::Stamp})
    AddPrefetchRequest(bundle);
  for (auto& honor : MasterDataCollection::honorMaster.All()) {
    if (honor.id != 0) AddPrefetchRequest(Bundles::HonorImage(std::to_string(honor.imageId)));
  }
  ListupPrefetchVoice(NamedRows::Guide, {Greeting});
}

// The view is filled only now, when its pictures have come.
void UserProfileController::OnStart() {
  SceneBase::OnStart();
  auto* preloaded = BridgeData.As<UserProfileBridgeDatum>();
  auto lists = preloaded ? *preloaded : UserProfileBridgeDatum();
  userProfileContent->SetModelConfiguration(userProfileContent->modelRoot, "Model");
  userProfileContent->SetDatum(Account::headerInfo->UserInfo, lists.FriendInfos, lists.FriendRequestInfos);
  SetTransitionVoice({{NamedRows::Guide, Greeting}});
}

void UserProfileButton::ToUserProfile() {
  BackScene::KeepName();
  SceneManager::NextScene({"UserProfile", 1, TransitionType::None, {}});
}

}
