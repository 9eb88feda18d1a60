#pragma once

// The line over which the player chats. What others write goes to the chat that was opened last, which puts
// itself into the four receivers; whoever shows numbers of unread messages subscribes to hear when one has
// changed. Nothing said is kept here.

#include "base/Event.h"
#include "client/Net/HubOwner.h"
#include "core/Wire/HubClients.h"
#include "engine/Core/Entity.h"

namespace Vorn {

class ChatHubHandler : public HubOwnerOf<VORN::IChatHub> {
public:
  // Null before the first login.
  static inline std::unique_ptr<ChatHubHandler> Instance;

  ChatHubHandler();

  // For a player who has just logged in. A failure is told to the player; closing that dialog calls
  // `errorCallback`.
  engine::Routine<bool> Create(int64_t selfId, std::function<void()> errorCallback = nullptr);
  // Lets the server push what is said. Failing that, the player reads why.
  engine::Routine<> Join();
  engine::Routine<bool> Rejoin() override;
  // The server has let the player in when it was last asked.
  bool IsJoined() const { return isJoined_; }
  // Null until connected.
  std::shared_ptr<ChatHubClient> ChatHub() const { return Client(); }

  // Hears the ids of circles and rooms whose unread messages were counted anew. Once an observer, which falls
  // with its object.
  void Subscribe(engine::Entity& observer, std::function<void(int64_t id)> onNext) {
    observers_.AddOnce(&observer, observer.Life(), std::move(onNext));
  }
  void UpdateNum(int64_t id) { observers_(id); }

  // The player, to tell own messages from others'.
  int64_t SelfId = 0;

  // A circle's id, or 0 for a direct message, whose room is its speaker.
  template <class Message>
  using Receiver = std::function<void(int64_t roomId, const VORN::Ref<Message>& message)>;
  Receiver<VORN::ChatTextMessage> ReceiveClientChat;
  Receiver<VORN::ChatStampMessage> ReceiveStampChat;
  Receiver<VORN::ChatSystemMessage> ReceiveSystemChat;
  Receiver<VORN::ChatGiftMessage> ReceiveGiftChat;

private:
  base::Event<int64_t> observers_;
  bool isJoined_ = false;
};

}
