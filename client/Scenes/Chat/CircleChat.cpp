#include "client/Scenes/Chat/CircleChat.h"

#include <algorithm>

#include "client/Api/Circles/Delivery.h"
#include "client/Api/Gacha/GachaBridgeDatum.h"
#include "client/Api/Gacha/GachaSceneApi.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Ui/ShowEntries.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"
#include "engine/Core/Loop.h"

namespace Vorn {

using VORN::IChatHub;

// After that the player may be about to press something on the panel.
static constexpr double SecondsToTurn = 1;

CircleChat::CircleChat() : ChatBase(Delivery::Circle::SelectCircleID()) {}

void CircleChat::ReceiveBridgeData(const base::Any& bridgeData) {
  if (auto* isPanelOpen = bridgeData.As<bool>()) panelSwitch->SetSilently(*isPanelOpen);
}

void CircleChat::OnStart() {
  ChatBase::OnStart(VORN::ChatRoomType::CircleChat);
  circle_ = Delivery::Circle::SelectCircle();
  if (circle_) chatTitle->SetText(circle_->Name);
  officialMark->SetActive(circle_ && circle_->CircleType == VORN::CircleType::Official);
  panelSwitch->changed.Add(Life(), [this](bool isCovered) {
    mayTurnUntil_ = 0;
    if (isCovered) MarkRead();
  });
}

void CircleChat::OnEnableAction() {
  if (HasUnread()) panelSwitch->SetSilently(false);
  mayTurnUntil_ = engine::Loop::Time() + SecondsToTurn;
  ClearUnread();
  for (auto& part : {tuteeFilter, hintPlace}) part->SetActive(Account::IsTutee());
  Start(CreateShareGacha(RoomId()));
}

void CircleChat::OnDisableAction() {
  // Nobody has seen what was written below the panel.
  if (!panelSwitch->IsOn()) MarkRead();
  if (auto overlay = CommunicationSceneController::Instance(); overlay.Lives())
    overlay->SetGraceBackGroundActive(false);
}

void CircleChat::OnLog(const Messages& shown) {
  hasUnread_ = panelSwitch->IsOn() && std::ranges::any_of(shown, [this](auto& message) {
                 return !ChatRoom::isMessageSendSelf(*message) &&
                        !SaveDataUtility::IsTimeToReadCircleChat(RoomId(), message->TimeStamp.UnixSeconds());
               });
  // What was missed while the line was down is known only now.
  if (!hasUnread_ || engine::Loop::Time() > mayTurnUntil_) return;
  panelSwitch->SetSilently(false);
  hasUnread_ = false;
}

bool CircleChat::HasUnread() const { return hasUnread_ || Delivery::Circle::GetCircleChat(RoomId()) > 0; }

void CircleChat::OnLate() { unreadBadge->SetBadgeChcek(panelSwitch->IsOn() && HasUnread()); }

void CircleChat::ClearUnread() {
  Delivery::Circle::SetCircleChat(RoomId(), 0);
  if (ChatHubHandler::Instance) ChatHubHandler::Instance->UpdateNum(RoomId());
}

void CircleChat::MarkRead() {
  ClearUnread();
  hasUnread_ = false;
  if (auto until = ReadUntil()) SaveDataUtility::SaveTimeToReadCircleChat(RoomId(), until->UnixSeconds());
}

ChatBase::LogCall CircleChat::GetLogsApi(int64_t roomId) {
  return WebApi::CallHub(
      ChatHubHandler::Instance->Call(IChatHub::GetCircleChatMessageLogAsync, roomId, LogLength));
}

ChatBase::SendCall CircleChat::SendMessageApi(int64_t roomId, const base::Text& message) {
  return WebApi::CallHub(
      ChatHubHandler::Instance->Call(IChatHub::SendCircleTextMessageAsync, roomId, message));
}

ChatBase::SendCall CircleChat::SendStamp(int64_t roomId, int64_t stampId) {
  return WebApi::CallHub(
      ChatHubHandler::Instance->Call(IChatHub::SendCircleStampMessageAsync, roomId, stampId));
}

engine::Routine<> CircleChat::CreateShareGacha(int64_t roomId) {
  auto gachas = co_await GachaSceneApi::GetShareGachaInfo(roomId);
  if (!gachas) co_return WebApiFailed();
  CommunicationSceneController::Instance()->SetGraceBackGroundActive(!gachas->empty());
  ShareGachaButtonField->SetActive(!gachas->empty());
  ShowEntries<ShareGachaButton>(*ShareGachaButtonParent, *gachas, &VORN::ShareGachaInfo::ShareGachaId,
                                [this](ShareGachaButton& button, auto& gacha) {
                                  button.Setup(*gacha, std::bind_front(&CircleChat::OnClickChareGacha, this));
                                });
  SetClickPlaySeEvent();
}

void CircleChat::OnClickChareGacha(const VORN::ShareGachaInfo& info) { Start(Draw(info)); }

engine::Routine<> CircleChat::Draw(VORN::ShareGachaInfo info) {
  Loading busy;
  auto result = co_await GachaSceneApi::RollShareGacha(RoomId(), info.ShareGachaId);
  // It may have been drawn all the same.
  if (!result) co_return co_await CreateShareGacha(RoomId());
  co_await OnReceiveResult(result, info);
}

engine::Routine<> CircleChat::OnReceiveResult(VORN::Ref<VORN::GachaResultInfo> result,
                                              VORN::ShareGachaInfo info) {
  GachaBridgeDatum datum{
      .GachaResultInfo = result, .GachaType = GachaType::ShareGacha, .CircleInfo = circle_};
  datum.AfterExchangeInfo = co_await GachaSceneApi::GetGachaExchangeInfo(info.GachaId);
  CommunicationSceneController::Instance()->OpenCloseCommunicationScene(OverlayTransition::None);
  SceneManager::NextScene({"GachaAnimation", 1, TransitionType::Block, datum});
}

}
