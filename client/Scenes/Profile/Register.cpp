/*
 * Registers the profile scene at depth 1, the component types of its screen and dialogs, and the
 * three requests that fill its bridge data. The friend list, the friend requests and the
 * direct-message relations go into one shared datum, which the last lambda of Preload hands over.
 */
#include "client/Common/CardViews/User3DModelDialog.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Profile/UserGenderContent.h"
#include "client/Scenes/Profile/UserIconContent.h"
#include "client/Scenes/Profile/UserProfile.h"
#include "client/Scenes/Profile/UserProfileContent.h"
#include "client/Scenes/Profile/UserProfileController.h"

namespace Vorn {

static SceneApi Preload() {
  auto datum = std::make_shared<UserProfileBridgeDatum>();
  // Takes a member pointer and returns the handler that stores an answer there:
  // keep(&Datum::DMInfos) gives one that assigns to datum->DMInfos. One lambda so serves members
  // of different types.
  auto keep = [datum](auto member) { return [datum, member](auto& list) { (*datum).*member = list; }; };
  using Datum = UserProfileBridgeDatum;
  return {{{FriendApi::GetFriendList, keep(&Datum::FriendInfos)},
           {FriendApi::GetFriendRequestList, keep(&Datum::FriendRequestInfos)},
           {DirectMessageApi::GetDirectMessageRelationAsync, keep(&Datum::DMInfos)}},
          [datum] { return datum; }};
}

void RegisterScenesProfile() {
  SceneDepths::Register("UserProfile", 1);
  SceneApiLoader::Register("UserProfile", Preload);
  using engine::RegisterComponent;
  RegisterComponent<User3DModelDialog>("User3DModelDialog");
  RegisterComponent<UserGenderContent>("UserGenderContent");
  RegisterComponent<PlayerPictureButton>("PlayerPictureButton");
  RegisterComponent<UserIconContent>("UserIconContent");
  RegisterComponent<UserProfile>("UserProfile");
  RegisterComponent<UserProfileContent>("UserProfileContent");
  RegisterComponent<UserProfileButton>("UserProfileButton");
  RegisterComponent<UserProfileController>("UserProfileController");
}

}
