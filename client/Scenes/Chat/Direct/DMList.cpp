#include "client/Scenes/Chat/Direct/DMList.h"

#include "client/Api/Callbacks.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/People/PeopleBridgeData.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Overlay/DirectMessageRequestDialog.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Chat/ChatRoom.h"
#include "client/Scenes/Chat/Direct/DMHideList.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

namespace {

constexpr int32_t MostPartners = 20;
constexpr const char* HideListTitle = "非表示リスト";

void OpenHideListNotice(const base::Text& text, std::function<void(Dialog&)> onClose) {
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(HideListTitle, {{0, "OK", ButtonType::Negative}}, nullptr, std::move(onClose)),
      SimpleTextDialogContent::Create(text));
}

}

void DMList::OnStarted() {
  footer->SetCommunicationFooter(CommunicationPrefab::DMList);
  GetSelectTypeDMList(Relation::Accept, &DMList::GetLastViewChatTime);
}

void DMList::OnChangeValueDMList(const std::string& isOn) {
  if (isOn == "true") ChangeScroll(DMListState::DMList);
}

void DMList::OnChangeValueDMRequestList(const std::string& isOn) {
  if (isOn == "true") ChangeScroll(DMListState::DMRequestList);
}

void DMList::GetSelectTypeDMList(Relation type, void (DMList::*callback)(const DirectMessageRelations&)) {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  auto select = [this, type, callback](DirectMessageRelations relations) {
    std::erase_if(relations,
                  [&](auto& entry) { return !entry || !entry->UserInfo || entry->Relation != type; });
    (this->*callback)(relations);
  };
  Start(Tell(DirectMessageApi::GetDirectMessageRelationAsync(), select, Failed()));
}

void DMList::GetLastViewChatTime(const DirectMessageRelations& partners) {
  auto readTimes = VORN::ReadTimes::Empty();
  for (auto& partner : partners) {
    auto id = CircleUtility::ParseId(partner->UserInfo->Id);
    auto readAt = base::DateTime::FromUnixSeconds(SaveDataUtility::GetTimeToReadDM(partner->UserInfo->Id));
    if (id) readTimes[*id] = base::DateTimeOffset(readAt, 0);
  }
  Start(GetDMInfomation(std::move(readTimes)));
}

engine::Routine<> DMList::GetDMInfomation(VORN::ReadTimes readTimes) {
  co_await EnsureChatHub(Failed());
  auto result = co_await WebApi::CallHub(
      ChatHubHandler::Instance->Call(VORN::IChatHub::GetDirectMessageListAsync, MostPartners, readTimes));
  if (!result.IsSuccess || !result.Response) co_return WebApiFailed();
  dmList_ = result.Response->WhiteList;
  dmRequestList_ = result.Response->RequestList;
  std::erase(dmList_, nullptr);
  std::erase(dmRequestList_, nullptr);
  UpdateBadgeInfo();
  OnReceiveDMInformation();
}

void DMList::OnReceiveDMInformation() {
  ChangeScroll(state_);
  LoadingManager::CloseLoading();
}

void DMList::UpdateBadgeInfo() {
  auto& badges = *UserData::Instance().BadgeInfo();
  badges.UnreadDirectMessageCount = 0;
  for (auto& partner : dmList_) badges.UnreadDirectMessageCount += partner->UnreadCount;
  badges.DirectMessageRequestCount = int32_t(dmRequestList_.size());
  dmBadge->SetBadgeChcek(badges.UnreadDirectMessageCount > 0);
  dmRequestBadge->SetBadgeChcek(!dmRequestList_.empty());
}

void DMList::ChangeScroll(DMListState state) {
  state_ = state;
  bool isRequests = state == DMListState::DMRequestList;
  auto& infos = isRequests ? dmRequestList_ : dmList_;
  dmListScroll->SetClickDMEvent(
      std::bind_front(isRequests ? &DMList::OnClickRequestedDM : &DMList::OnClickDM, this));
  dmListScroll->Setup(infos);
  nonListText->SetText(isRequests ? "DMリクエストがありません。" : "DMがありません。");
  nonListObject->SetActive(infos.empty());
  SetClickPlaySeEvent();
}

void DMList::OnClickDM(const VORN::DirectMessageInfo& info) {
  CommunicationSceneController::Instance()->ChangePrefab({"DMChat", CommunicationFooter::NextDepth(),
                                                          OverlayTransition::None,
                                                          DMChatBridgeDatum{info.UserId, info.Name}});
}

void DMList::OnClickRequestedDM(const VORN::DirectMessageInfo& info) {
  auto refuse = [this, info] {
    UpdateDirectMessage(info.UserId, Relation::Denied, [this, info] {
      DirectMessageRequestDialog::ShowRefused(info.Name);
      GetSelectTypeDMList(Relation::Accept, &DMList::GetLastViewChatTime);
    });
  };
  auto accept = [this, info] {
    UpdateDirectMessage(info.UserId, Relation::Accept, [this, info] { OnClickDM(info); });
  };
  DirectMessageRequestDialog::Open(*this, info.Name, refuse, accept);
}

void DMList::UpdateDirectMessage(int64_t userId, Relation relation, std::function<void()> callback) {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  auto done = [callback](auto&) {
    LoadingManager::CloseLoading();
    callback();
  };
  Start(Tell(DirectMessageApi::UpdateRelationAsync(userId, relation), done, Failed()));
}

void DMList::CallHideListInfos() { GetSelectTypeDMList(Relation::Denied, &DMList::OpenHideList); }

void DMList::OpenHideList(const DirectMessageRelations& hidden) {
  LoadingManager::CloseLoading();
  engine::Handle body(Instantiate<DMHideList>("chat/HideList"));
  body->SetUp(hidden);
  auto onSelect = Reply([this, body, hidden](int32_t id) {
    if (id != 1) return;
    if (auto member = body->GetSelectHideMember()) return UnhideConfirmation(hidden, *member);
    OpenHideListNotice("ユーザーを選択してください", Reply([this, hidden](auto&) { OpenHideList(hidden); }));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(HideListTitle, {{0, "閉じる", ButtonType::Negative}, {1, "解除する"}}, onSelect),
      body);
}

void DMList::UnhideConfirmation(const DirectMessageRelations& hidden,
                                const VORN::DirectMessageRelationInfo& member) {
  auto answer = Reply([this, hidden, member](int32_t id) {
    if (id != 1) return OpenHideList(hidden);
    UpdateDirectMessage(member.TargetUserId, Relation::Accept,
                        [this, member] { UnhideCheck(member.UserInfo->Name); });
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(HideListTitle, {{0, "いいえ", ButtonType::Negative}, {1, "はい"}}, answer),
      SimpleTextDialogContent::Create(engine::Literal(member.UserInfo->Name) +
                                      "さんの非表示状態から解除しますか？"));
}

void DMList::UnhideCheck(const base::Text& name) {
  OpenHideListNotice(engine::Literal(name) + "さんの非表示状態を解除しました。", Reply([this](auto&) {
                       DialogManager::Instance()->AllClose();
                       CallHideListInfos();
                       GetSelectTypeDMList(Relation::Accept, &DMList::GetLastViewChatTime);
                     }));
}

}
