#include "client/Net/ChatHubHandler.h"

#include "base/Log.h"
#include "client/Net/WebApi.h"

namespace Vorn {

using VORN::IChatHubReceiver;

ChatHubHandler::ChatHubHandler() {
  auto& pushes = *receiver_;
  pushes.On(IChatHubReceiver::OnJoinCircleChat,
            [](int64_t, auto&&) { base::Log::Info("チャットにログインしました。"); });
  pushes.On(IChatHubReceiver::OnJoinDMChat, [] { base::Log::Info("チャットの接続を確保しました。"); });

  auto receive = [&pushes](auto& circle, auto& direct, auto& receiver) {
    pushes.On(circle, [&receiver](int64_t circleId, auto&& message) {
      if (receiver) receiver(circleId, message);
    });
    pushes.On(direct, [&receiver](auto&& message) {
      if (receiver) receiver(0, message);
    });
  };
  receive(IChatHubReceiver::OnReceiveCircleTextMessage, IChatHubReceiver::OnReceiveDirectTextMessage,
          ReceiveClientChat);
  receive(IChatHubReceiver::OnReceiveCircleStampMessage, IChatHubReceiver::OnReceiveDirectStampMessage,
          ReceiveStampChat);
  receive(IChatHubReceiver::OnReceiveCircleSystemMessage, IChatHubReceiver::OnReceiveDirectSystemMessage,
          ReceiveSystemChat);
  pushes.On(IChatHubReceiver::OnReceiveGiftMessage, [this](auto&& message) {
    if (ReceiveGiftChat) ReceiveGiftChat(0, message);
  });
}

engine::Routine<bool> ChatHubHandler::Create(int64_t selfId, std::function<void()> errorCallback) {
  co_await engine::NextFrame();
  SelfId = selfId;
  co_return co_await Connect("通信に失敗しました", errorCallback);
}

engine::Routine<> ChatHubHandler::Join() {
  auto joined = co_await WebApi::CallHub(Call(VORN::IChatHub::JoinChatAsync));
  isJoined_ = joined.IsSuccess;
  if (!joined.IsSuccess && !joined.IsProcessed) WebApi::OpenDialog("通信に失敗しました。");
}

engine::Routine<bool> ChatHubHandler::Rejoin() {
  isJoined_ = co_await Succeeds(Call(VORN::IChatHub::JoinChatAsync));
  co_return isJoined_;
}

}
