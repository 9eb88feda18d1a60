#include "client/Scenes/Chat/Direct/DMList.h"

#include "client/Api/People/PeopleBridgeData.h"
#include "client/Common/Overlay/CommunicationNews.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Overlay/DirectMessageRequestDialog.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Chat/ChatRoom.h"
#include "client/Scenes/Chat/Direct/DMHideList.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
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

void DMList::OnStart() { footer->SetCommunicationFooter(CommunicationPrefab::DMList); }

void DMList::OnChangeValueDMList(const std::string& isOn) {
  if (isOn == "true") ChangeScroll(DMListState::DMList);
}

void DMList::OnChangeValueDMRequestList(const std::string& isOn) {
  if (isOn == "true") ChangeScroll(DMListState::DMRequestList);
}

Asking<DirectMessageRelations> DMList::GetSelectTypeDMList(Relation type) {
  auto relations = co_await DirectMessageApi::GetDirectMessageRelationAsync();
  if (!relations) {
    WebApiFailed();
    co_return std::nullopt;
  }
  std::erase_if(*relations,
                [&](auto& entry) { return !entry || !entry->UserInfo || entry->Relation != type; });
  co_return relations;
}

engine::Routine<> DMList::GetDMInfomation() {
  Loading busy;
  auto partners = co_await GetSelectTypeDMList(Relation::Accept);
  if (!partners) co_return;
  co_await EnsureChatHub();
  auto result = co_await WebApi::CallHub(
      ChatHubHandler::Instance->Call(VORN::IChatHub::GetDirectMessageListAsync, MostPartners,
                                     CommunicationNews::PartnersReadTimes(*partners)));
  if (!result.IsSuccess || !result.Response) co_return WebApiFailed();
  dmList_ = result.Response->WhiteList;
  dmRequestList_ = result.Response->RequestList;
  std::erase(dmList_, nullptr);
  std::erase(dmRequestList_, nullptr);
  UpdateBadgeInfo();
  ChangeScroll(state_);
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
  DirectMessageRequestDialog::Open(
      *this, info.Name, [this, info] { Start(Refuse(info)); }, [this, info] { Start(Accept(info)); });
}

engine::Routine<> DMList::Refuse(VORN::DirectMessageInfo info) {
  if (!co_await UpdateDirectMessage(info.UserId, Relation::Denied)) co_return;
  DirectMessageRequestDialog::ShowRefused(info.Name);
  co_await GetDMInfomation();
}

engine::Routine<> DMList::Accept(VORN::DirectMessageInfo info) {
  if (co_await UpdateDirectMessage(info.UserId, Relation::Accept)) OnClickDM(info);
}

engine::Routine<bool> DMList::UpdateDirectMessage(int64_t userId, Relation relation) {
  Loading busy;
  auto relations = co_await DirectMessageApi::UpdateRelationAsync(userId, relation);
  if (!relations) WebApiFailed();
  co_return relations.has_value();
}

void DMList::CallHideListInfos() { Start(ShowHideList()); }

engine::Routine<> DMList::ShowHideList() {
  Loading busy;
  if (auto hidden = co_await GetSelectTypeDMList(Relation::Denied)) OpenHideList(*hidden);
}

void DMList::OpenHideList(const DirectMessageRelations& hidden) {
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
    Start(Unhide(member));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(HideListTitle, {{0, "いいえ", ButtonType::Negative}, {1, "はい"}}, answer),
      SimpleTextDialogContent::Create(engine::Literal(member.UserInfo->Name) +
                                      "さんの非表示状態から解除しますか？"));
}

engine::Routine<> DMList::Unhide(VORN::DirectMessageRelationInfo member) {
  if (co_await UpdateDirectMessage(member.TargetUserId, Relation::Accept)) UnhideCheck(member.UserInfo->Name);
}

void DMList::UnhideCheck(const base::Text& name) {
  OpenHideListNotice(engine::Literal(name) + "さんの非表示状態を解除しました。", Reply([this](auto&) {
                       DialogManager::Instance()->AllClose();
                       CallHideListInfos();
                       Start(GetDMInfomation());
                     }));
}

}
