#include "client/Scenes/Circles/List/CircleChatList.h"

#include <algorithm>

#include "base/Log.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Common/Overlay/CommunicationNews.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "core/State/UserData.h"

namespace Vorn {

void CircleChatList::ReceiveBridgeData(const base::Any& bridgeData) {
  if (auto* place = bridgeData.As<Place>()) place_ = *place;
}

base::Any CircleChatList::DataForReturn() const {
  auto shown = std::ranges::find_if(tabs, [](auto& tab) { return tab->IsOn(); });
  return Place{std::size_t(shown - tabs.begin()), circleSearchContent->State(), circleSearchContent->Found()};
}

void CircleChatList::OnStart() {
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    tabs[i]->changed.Add(Life(), [page = pages.at(i)](bool isOn) { page->SetActive(isOn); });
  }
  circleSearchContent->Initialize();
  footer->SetCommunicationFooter(CommunicationPrefab::CircleChatList);
  if (place_.Page < tabs.size()) tabs[place_.Page]->SetOn(true);
  if (!place_.Found) return;
  circleSearchContent->ChangeState(place_.Search);
  circleSearchContent->OnReceiveSearchResult(*place_.Found);
}

void CircleChatList::WebApiFailedAction() {
  CirclePrefabBase::WebApiFailedAction();
  loading_.Stop();
}

engine::Routine<> CircleChatList::Load() { co_await LoadCircles(); }

engine::Routine<bool> CircleChatList::LoadCircles() {
  auto hub = ChatHubHandler::Instance ? ChatHubHandler::Instance->ChatHub() : nullptr;
  bool isSuccess = false;
  if (hub) {
    auto result = co_await WebApi::CallHub(
        hub->Call(VORN::IChatHub::GetCircleChatListAsync, CircleUtility::ReadTimes()));
    isSuccess = result.IsSuccess;
    if (isSuccess) chatList_ = result.Response;
  }
  if (isSuccess) {
    auto circles = co_await CircleApi::ListCircle(VORN::CircleRelationStatus::Subscribed);
    isSuccess = circles.has_value();
    if (circles) OnReceiveListCircle(*circles);
  }
  isSuccess = isSuccess && co_await WebApi::GetHeader();
  if (!isSuccess) WebApiFailed();
  co_return isSuccess;
}

void CircleChatList::UpdateBadgeInfo() {
  auto& badges = *UserData::Instance().BadgeInfo();
  badges.UnreadCircleChatMessageCount = 0;
  for (auto& chat : chatList_->List) badges.UnreadCircleChatMessageCount += chat->UnreadCount;
}

void CircleChatList::OnLate() { subscribedBadge->SetBadgeChcek(CommunicationNews::InCircles()); }

void CircleChatList::OnReceiveListCircle(const CircleApi::Circles& circles) {
  UpdateBadgeInfo();
  for (auto& row : std::exchange(chatListPrefabs_, {})) row->Destroy();
  auto& chats = chatList_->List;
  for (auto& circle : circles) {
    auto& row = CircleChatListPrefab->Owner().Copy(ChatListParent.Get());
    row.SetActive(true);
    auto chat = std::ranges::find(chats, circle->Id, [](auto& entry) { return entry->CircleId; });
    row.Get<ChatListPrefab>()->SetData(
        circle, [this](auto& info) { OnClickOpenChat(info); }, chat == chats.end() ? nullptr : *chat);
    chatListPrefabs_.push_back(row);
  }
  noCircle->SetActive(circles.empty());
  SetClickPlaySeEvent();
}

void CircleChatList::OnClickOpenChat(const CircleRef& info) { OpenCircleChat(*this, info); }
void CircleChatList::OnClickCircleChat() { OpenCircleScreen("CircleChat", 3); }

void CircleChatList::OnClickCreate() {
  if (CircleNameInput->GetText().empty()) return base::Log::Info("文字入力してください");
  Start(Establish(CircleNameInput->GetText()));
}

engine::Routine<> CircleChatList::Establish(base::Text name) {
  Loading busy;
  auto circle = co_await CircleApiCaller::Establish(name);
  circle ? OnEstablished(circle) : WebApiFailed();
}

void CircleChatList::OnEstablished(const CircleRef& circle) {
  ShowResult("情報", "サークルを作成しました。", [screen = engine::Handle(this), circle] {
    // Newer, when the default profile has been saved meanwhile.
    auto own = Delivery::Circle::FindSubscribed(circle->Id);
    OpenCircleChat(screen, own ? own : circle);
  });
  loading_.Stop();
  loading_ = Start(SetDefaultProfile(circle));
  ReportJoinedCircle();
}

engine::Routine<> CircleChatList::SetDefaultProfile(CircleRef circle) {
  // The six updates go on when the player leaves for the new circle's chat at once.
  if (!co_await CircleApiCaller::UpdateProfile(CircleUpdateInfo::CreateDefaultInfo(*circle))) WebApiFailed();
  co_await LoadCircles();
}

}
