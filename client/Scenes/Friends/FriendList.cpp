/*
 * Fetches the friends and the waiting requests on each load, then shows one list or the search
 * according to state_. A change of tab draws from the stored lists and asks the server for
 * nothing. A clicked row is looked up by its name, just as a typed name is, and both paths end in
 * OnReceiveFriendDetail, which opens the profile one depth further in the overlay.
 */
#include "client/Scenes/Friends/FriendList.h"

#include "client/Common/Overlay/CommunicationSceneController.h"
#include "core/State/UserData.h"

namespace Vorn {

void FriendSearch::OnClickSearch() { Start(Search()); }

engine::Routine<> FriendSearch::Search() {
  Loading busy;
  auto user = co_await UserProfileUpdateApi::FriendSearch(searchText->GetText());
  if (user && callback_) callback_(user);
}

void FriendList::OnStart() {
  friendListScroll->SetClickFriendEvent(std::bind_front(&FriendList::OnClickFriend, this));
  friendSearch->SetAction(OnReceiveFriendDetail);
  footer->SetCommunicationFooter(CommunicationPrefab::FriendList);
  friendRequestCountBadge->SetBadgeChcek(UserData::Instance().BadgeInfo()->NewFriendRequestCount > 0);
}

engine::Routine<> FriendList::GetFriendInfomation() {
  Loading busy;
  // The assignment yields friendList_ itself, so the nulls are erased from the stored list, before
  // ChangeScroll tests it for being empty.
  if (auto friends = co_await FriendApi::GetFriendList()) std::erase(friendList_ = *friends, nullptr);
  if (auto requests = co_await FriendApi::GetFriendRequestList()) {
    std::erase(friendRequestList_ = *requests, nullptr);
    UpdateBadgeInfo();
  }
  ChangeScroll(state_);
}

// Overwrites the shared count that OnStart takes the badge from, so both agree with the list just
// fetched.
void FriendList::UpdateBadgeInfo() {
  UserData::Instance().BadgeInfo()->NewFriendRequestCount = int32_t(friendRequestList_.size());
  friendRequestCountBadge->SetBadgeChcek(!friendRequestList_.empty());
}

void FriendList::OnTab(const std::string& isOn, FriendListState state) {
  // The toggle that goes off reports too; acting on it would bring the old tab back.
  if (isOn == "true") ChangeScroll(state);
}

void FriendList::ChangeScroll(FriendListState state) {
  state_ = state;
  bool isSearch = state == FriendListState::FriendSearch,
       isRequests = state == FriendListState::FriendRequestList;
  auto& infos = isRequests ? friendRequestList_ : friendList_;
  friendSearch->Owner().SetActive(isSearch);
  friendListScroll->Owner().SetActive(!isSearch);
  nonListObject->SetActive(!isSearch && infos.empty());
  if (isSearch) return;
  friendListScroll->Setup(infos);
  nonListText->SetText(isRequests ? "フレンド申請がありません。" : "フレンドがいません。");
  SetClickPlaySeEvent();
}

void FriendList::OnClickFriend(const VORN::FriendInfo& info) { Start(ShowFriend(info.UserName)); }

engine::Routine<> FriendList::ShowFriend(base::Text name) {
  Loading busy;
  auto user = co_await UserProfileUpdateApi::FriendSearch(name);
  user ? OnReceiveFriendDetail(user) : WebApiFailed();
}

void FriendList::OnReceiveFriendDetail(const VORN::Ref<VORN::UserInfo>& info) {
  CommunicationSceneController::Instance()->ChangePrefab(
      {"UserProfile", CommunicationFooter::NextDepth(), OverlayTransition::None, info});
}

}
