#pragma once

#include "client/Api/Circles/Delivery.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Scenes/Chat/CircleChat.h"
#include "client/Scenes/Chat/Direct/DMChat.h"
#include "client/Ui/Instantiate.h"
#include "tests/client/Screen.h"

namespace Vorn {

// A hub whose log the test decides, and rooms on a canvas of their own.
struct ChatScreen : Screen {
  static constexpr int64_t Me = 7, Partner = 5'000'000'000;

  void SetUp() override {
    Screen::SetUp();
    Allow("The screen stands still for");
    // Families that this program doesn't link: the overlay's first screen, and the circle's page of its chat.
    Allow("no such component: Circle");
    Allow("no such component: ChatListPrefab");
    Allow("raids/");
    auto& hub = local.hubs.Add<VORN::IChatHub>();
    auto answer = [this](server::HubPeer& peer, int64_t, int32_t) {
      for (auto& message : pushedMeanwhile)
        peer.Push(VORN::IChatHubReceiver::OnReceiveDirectTextMessage, message);
      return VORN::Ref<VORN::ChatMessageLog>(log);
    };
    hub.On(VORN::IChatHub::GetDirectChatMessageLogAsync, answer);
    hub.On(VORN::IChatHub::GetCircleChatMessageLogAsync, answer);
    hub.On(VORN::IChatHub::SendDirectTextMessageAsync,
           [this](server::HubPeer& peer, int64_t, const base::Text& text) { sent(peer, text); });
    hub.On(VORN::IChatHub::JoinChatAsync, [this](server::HubPeer& peer) {
      if (joined) joined(peer);
    });
    CommunicationSceneController::Initialize();
    Login();
    Finish(Hub().Create(Me));
    // The overlay keeps taps away until its first screen has come.
    RunUntil([] { return !engine::Loop::Find("OverlayBlocker"); });
  }

  static ChatHubHandler& Hub() { return *ChatHubHandler::Instance; }
  template <class Message> static Message From(int64_t userId, VORN::ChatMessageType type) {
    Message message;
    message.Type = type;
    message.Speaker = VORN::ChatUserInfo{userId, "ツバメ", 1101000103, 111001};
    message.TimeStamp = base::Clock::OffsetNow();
    return message;
  }
  static VORN::Ref<VORN::ChatTextMessage> Said(int64_t userId, const std::string& text) {
    auto message = From<VORN::ChatTextMessage>(userId, VORN::ChatMessageType::Text);
    message.Message = text;
    return message;
  }
  // Returns when the log stands, which must not be empty.
  DMChat& OpenDirect(int64_t partner = Partner) {
    auto& canvas = engine::Object::Create("Sheet").Add<engine::Canvas>();
    auto& room = Instantiate<DMChat>("Prefab/Circle/CirclePrefabs/DMChat", &canvas.Owner());
    room.ReceiveBridgeData(DMChatBridgeDatum{partner, "ツバメ"});
    RunUntil([&] { return room.chatTalkScroll->Rows().Child(0); });
    Run(0.1);
    return room;
  }
  // The room of the player's first circle. Its log hasn't come yet.
  CircleChat& OpenCircle() {
    local.services.On(VORN::IGachaService::GetShareGachaInfoAsync,
                      [](auto&, int64_t) { return VORN::List<VORN::Ref<VORN::ShareGachaInfo>>::Empty(); });
    Delivery::Circle::Select(Delivery::Circle::SubscribedCircles()[0]);
    auto& canvas = engine::Object::Create("Sheet").Add<engine::Canvas>();
    return Instantiate<CircleChat>("Prefab/Circle/CirclePrefabs/CircleChat", &canvas.Owner());
  }

  VORN::ChatMessageLog log;
  std::function<void(server::HubPeer&)> joined;
  std::function<void(server::HubPeer&, const base::Text&)> sent;
  // Sent between the room's request and its answer.
  std::vector<VORN::Ref<VORN::ChatTextMessage>> pushedMeanwhile;
};

}
