#pragma once

// The overlay's tab of friends: the friends, the requests that wait, and the search by name. Each leads to a
// profile, where requests are made and answered.

#include "client/Api/People/UserProfileUpdateApi.h"
#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Common/Overlay/CommunicationFooter.h"
#include "client/Scenes/Friends/FriendListScroll.h"
#include "engine/Controls/InputField.h"

namespace Vorn {

class FriendSearch : public engine::Component {
public:
  engine::Handle<engine::InputField> searchText;
  FIELDS(searchText)

  void OnClickSearch();
  OPERATIONS(OnClickSearch)

  // Gets the player who was found.
  void SetAction(std::function<void(const VORN::Ref<VORN::UserInfo>&)> callback) {
    callback_ = std::move(callback);
  }

private:
  engine::Routine<> Search();

  std::function<void(const VORN::Ref<VORN::UserInfo>&)> callback_;
};

class FriendList : public CirclePrefabBase {
public:
  MEMBER_ENUM(FriendListState, FriendList, FriendRequestList, FriendSearch)

  engine::Handle<FriendListScroll> friendListScroll;
  engine::Handle<engine::Object> nonListObject;
  engine::Handle<engine::Label> nonListText;
  engine::Handle<FriendSearch> friendSearch;
  engine::Handle<CommunicationFooter> footer;
  engine::Handle<Badge> friendRequestCountBadge;
  FIELDS(friendListScroll, nonListObject, nonListText, friendSearch, footer, friendRequestCountBadge)

  void OnStart() override;
  // The tabs' toggles say "true" or "false".
  void OnChangeValueFriendList(const std::string& isOn) { OnTab(isOn, FriendListState::FriendList); }
  void OnChangeValueFriendRequestList(const std::string& isOn) {
    OnTab(isOn, FriendListState::FriendRequestList);
  }
  void OnChangeValueFriendSearch(const std::string& isOn) { OnTab(isOn, FriendListState::FriendSearch); }
  OPERATIONS(OnChangeValueFriendList, OnChangeValueFriendRequestList, OnChangeValueFriendSearch)
  void OnClickFriend(const VORN::FriendInfo& info);
  static void OnReceiveFriendDetail(const VORN::Ref<VORN::UserInfo>& info);

  void ChangeScroll(FriendListState state);
  static UserProfileUpdateApi::User GetFriendDetail(uint64_t userCode) {
    return FriendApi::GetFriendDetail(userCode);
  }

private:
  engine::Routine<> Load() override { return GetFriendInfomation(); }
  void OnTab(const std::string& isOn, FriendListState state);
  // A list that fails stays empty, and the screen goes on.
  engine::Routine<> GetFriendInfomation();
  engine::Routine<> ShowFriend(base::Text name);
  void UpdateBadgeInfo();

  FriendInfos friendList_, friendRequestList_;
  FriendListState state_ = FriendListState::FriendList;
};

}
