#pragma once

#include "client/Api/People/PeopleBridgeData.h"
#include "client/Common/Overlay/CirclePrefabBase.h"

namespace Vorn {

class UserProfileContent;

// The overlay's screen of any player's profile, and the way from there into a direct-message room. Its bridge
// data is that player's Ref<UserInfo>.
class UserProfile : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  using User = VORN::Ref<VORN::UserInfo>;

  engine::Handle<UserProfileContent> userProfileContent;
  FIELDS(userProfileContent)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  void OnStart() override;
  void OnClickDM(const User& info);

private:
  using Relation = VORN::UserDirectMessageRelation;

  engine::Routine<> Load() override { return GetFriendInfomation(); }
  // A list that fails stays empty, and the screen goes on.
  engine::Routine<> GetFriendInfomation();
  Asking<User> FetchUser();
  void OpenSendRequestConfirmDialog(const User& info);
  void OpenDirectMessageRequestConfirmDialog(const User& info);
  // In all three, `callback` runs on success.
  void RequestOrAcceptDirectMessage(const User& info, std::function<void()> callback) {
    UpdateDirectMessage(info, Relation::Accept, std::move(callback));
  }
  void DeniedDirectMessage(const User& info, std::function<void()> callback) {
    UpdateDirectMessage(info, Relation::Denied, std::move(callback));
  }
  void UpdateDirectMessage(const User& info, Relation relation, std::function<void()> callback);
  engine::Routine<> Update(User info, Relation relation, std::function<void()> callback);
  static void GotoDM(const User& info);

  User info_;
  FriendInfos friends_, friendRequests_;
  DirectMessageRelations dms_;
};

}
