/*
 * Loads a player's profile for the overlay and leads from it into a direct-message room.
 * GetFriendInfomation fetches the lists and the user record and hands them to UserProfileContent,
 * which does the drawing. A press of the message button comes back to OnClickDM, where the
 * relation in dms_ decides between a request, an answer to one and the room itself. Changes of
 * that relation go through Update, which renews dms_ before it goes on.
 */
#include "client/Scenes/Profile/UserProfile.h"

#include <algorithm>

#include "base/Log.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Overlay/DirectMessageRequestDialog.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Profile/UserProfileContent.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/Account.h"

namespace Vorn {

void UserProfile::ReceiveBridgeData(const base::Any& bridgeData) {
  auto* info = bridgeData.As<User>();
  // Data of another type leaves info_ null, and GetFriendInfomation then stops before it shows
  // anything.
  info_ = info ? *info : nullptr;
}

void UserProfile::OnStart() {
  userProfileContent->SetClickDMEvent(std::bind_front(&UserProfile::OnClickDM, this));
  userProfileContent->SetModelConfiguration(userProfileContent->modelRoot, "CircleModel");
}

Asking<UserProfile::User> UserProfile::FetchUser() {
  if (info_->Id == Account::headerInfo->UserInfo->Id) {
    // The own record is read from Account after this call, so what the screen shows is the same
    // object that FollowHeader compares with.
    co_await WebApi::GetHeader();
    co_return Account::headerInfo->UserInfo;
  }
  // The screen has been opened with a fresh record.
  bool isShown = userProfileContent->Owner().ActiveSelf();
  // While the content is still inactive, as on a first load, no search is made and info_ is
  // returned as it came. A later load searches by id, and falls back to info_ if the id is no
  // number or the search finds nothing.
  auto userId = isShown ? CircleUtility::ParseId(info_->Id) : std::nullopt;
  auto user = userId ? co_await UserProfileUpdateApi::FriendSearch(*userId) : nullptr;
  co_return user ? user : info_;
}

engine::Routine<> UserProfile::GetFriendInfomation() {
  Loading busy;
  friends_ = (co_await FriendApi::GetFriendList()).value_or(FriendInfos());
  friendRequests_ = (co_await FriendApi::GetFriendRequestList()).value_or(FriendInfos());
  dms_ = (co_await DirectMessageApi::GetDirectMessageRelationAsync()).value_or(DirectMessageRelations());
  if (!info_) co_return;
  info_ = co_await FetchUser();
  userProfileContent->SetDatum(info_, friends_, friendRequests_);
  // Must follow SetDatum: the content is filled first and then appears. Its LoadModel does nothing
  // while inactive, so the model is loaded by OnEnabled. From here on FetchUser also takes the
  // screen as shown.
  userProfileContent->Owner().SetActive(true);
  SetClickPlaySeEvent();
}

void UserProfile::OnClickDM(const User& info) {
  // The relation holds a number and the record a text, so 42 is compared as "42". Null entries are
  // skipped.
  auto found = std::ranges::find_if(
      dms_, [&](auto& entry) { return entry && std::to_string(entry->TargetUserId) == info->Id; });
  // No entry means that nobody has asked yet. Relations other than Requested and Accept open
  // nothing.
  if (found == dms_.end()) return OpenSendRequestConfirmDialog(info);
  if ((*found)->Relation == Relation::Requested) return OpenDirectMessageRequestConfirmDialog(info);
  if ((*found)->Relation == Relation::Accept) GotoDM(info);
}

void UserProfile::OpenSendRequestConfirmDialog(const User& info) {
  auto name = engine::Literal(info->Name);
  // The dialogs call back after this method has returned, so the lambdas hold copies of the record
  // and the name.
  auto sent = [info, name] {
    DialogManager::Instance()->OpenMessage(DirectMessageRequestDialog::Title,
                                           name + "にDMリクエストをしました。",
                                           [info](Dialog&) { GotoDM(info); });
  };
  DialogManager::Instance()->OpenConfirmation(
      *this, DirectMessageRequestDialog::Title, name + "にDMリクエストをします。",
      [this, info, sent] { RequestOrAcceptDirectMessage(info, sent); }, "リクエスト");
}

void UserProfile::OpenDirectMessageRequestConfirmDialog(const User& info) {
  auto refuse = [this, info] {
    DeniedDirectMessage(info, [info] { DirectMessageRequestDialog::ShowRefused(info->Name); });
  };
  // Accepting makes the same call as sending a request, with Relation::Accept; what differs is
  // what follows on success.
  auto accept = [this, info] { RequestOrAcceptDirectMessage(info, [info] { GotoDM(info); }); };
  DirectMessageRequestDialog::Open(*this, info->Name, refuse, accept);
}

void UserProfile::UpdateDirectMessage(const User& info, Relation relation, std::function<void()> callback) {
  Start(Update(info, relation, std::move(callback)));
}

// The record is taken by value because the routine goes on after the caller's reference may have
// ended.
engine::Routine<> UserProfile::Update(User info, Relation relation, std::function<void()> callback) {
  auto userId = CircleUtility::ParseId(info->Id);
  if (!userId) {
    base::Log::Warn("The user id is no number: " + info->Id);
    co_return WebApiFailed();
  }
  Loading busy;
  auto relations = co_await DirectMessageApi::UpdateRelationAsync(*userId, relation);
  if (!relations) co_return;
  // Stored before the callback, so the next OnClickDM already decides by the new relation. A
  // failed call returns above, with dms_ unchanged and no callback.
  dms_ = *relations;
  callback();
}

void UserProfile::GotoDM(const User& info) {
  // The room is addressed by the other player's user id.
  auto roomId = CircleUtility::ParseId(info->Id);
  if (!roomId) return base::Log::Warn("Cant Convert RoomId => " + info->Id);
  CommunicationSceneController::Instance()->ChangePrefab({"DMChat", CirclePrefabManager::CurrentDepth() + 1,
                                                          OverlayTransition::None,
                                                          DMChatBridgeDatum{*roomId, info->Name}});
}

}
