#include "client/Scenes/Friends/FriendList.h"

#include "client/Common/Overlay/CommunicationSceneController.h"
#include "core/State/UserData.h"

namespace Vorn {

void FriendSearch::OnClickSearch() {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  auto found = [this](auto& user) {
    LoadingManager::CloseLoading();
    if (callback_) callback_(user);
  };
  Start(UserProfileUpdateApi::FriendSearch(searchText->GetText().Str(), found, WebApiFailed));
}

void FriendList::OnStarted() {
  friendListScroll->SetClickFriendEvent(std::bind_front(&FriendList::OnClickFriend, this));
  friendSearch->SetAction(OnReceiveFriendDetail);
  footer->SetCommunicationFooter(CommunicationPrefab::FriendList);
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  Start(GetFriendInfomation());
  friendRequestCountBadge->SetBadgeChcek(UserData::Instance().BadgeInfo()->NewFriendRequestCount > 0);
}

engine::Routine<> FriendList::GetFriendInfomation() {
  co_await FriendApi::GetFriendList([this](auto& friends) { std::erase(friendList_ = friends, nullptr); },
                                    Failed());
  auto keepRequests = [this](auto& requests) {
    std::erase(friendRequestList_ = requests, nullptr);
    UpdateBadgeInfo();
  };
  co_await FriendApi::GetFriendRequestList(keepRequests, Failed());
  OnReceiveFriendInformation();
}

void FriendList::UpdateBadgeInfo() {
  UserData::Instance().BadgeInfo()->NewFriendRequestCount = int32_t(friendRequestList_.size());
  friendRequestCountBadge->SetBadgeChcek(!friendRequestList_.empty());
}

void FriendList::OnReceiveFriendInformation() {
  ChangeScroll(state_);
  LoadingManager::CloseLoading();
}

void FriendList::OnTab(const std::string& isOn, FriendListState state) {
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

void FriendList::OnClickFriend(const VORN::FriendInfo& info) {
  Start(UserProfileUpdateApi::FriendSearch(info.UserName, OnReceiveFriendDetail, Failed()));
}

void FriendList::OnReceiveFriendDetail(const VORN::Ref<VORN::UserInfo>& info) {
  CommunicationSceneController::Instance()->ChangePrefab(
      {"UserProfile", CommunicationFooter::NextDepth(), OverlayTransition::None, info});
}

engine::Routine<> FriendList::GetFriendDetail(uint64_t userCode, UserProfileUpdateApi::Done callback) {
  return FriendApi::GetFriendDetail(userCode, std::move(callback), Failed());
}

}
