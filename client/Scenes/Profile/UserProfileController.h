#pragma once

#include "client/Frame/SceneBase.h"
#include "core/Shared/Services/HeaderService.h"

namespace Vorn {

class UserProfileContent;

// The scene "UserProfile": the player's own profile, outside the overlay.
class UserProfileController : public SceneBase {
public:
  engine::Handle<UserProfileContent> userProfileContent;
  FIELDS(userProfileContent)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  // Some of the profile can be changed in the overlay too.
  void OnSeenAgain() override;
  // Others can take the player into a circle, or put them out of one.
  void OnFrame() override;

private:
  // The header whose circles are seen. Absent until the view is filled.
  VORN::Ref<VORN::HeaderInfo> shown_;
};

// Leads to that scene.
class UserProfileButton : public engine::Component {
public:
  void ToUserProfile();
  OPERATIONS(ToUserProfile)
};

}
