#pragma once

#include "client/Frame/SceneBase.h"

namespace Vorn {

class UserProfileContent;

// The scene "UserProfile": the player's own profile, outside the overlay.
class UserProfileController : public SceneBase {
public:
  engine::Handle<UserProfileContent> userProfileContent;
  FIELDS(userProfileContent)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
};

// Leads to that scene.
class UserProfileButton : public engine::Component {
public:
  void ToUserProfile();
  OPERATIONS(ToUserProfile)
};

}
