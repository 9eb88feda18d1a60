#pragma once

// Which room a chat is, and what a pushed message does to its unread counter. The hub's push slots keep a
// copy, so a room goes on counting after its screen has closed, until another room loads.

#include "client/Api/People/ChatDrafts.h"
#include "engine/Core/Routine.h"

namespace Vorn {

struct ChatRoom {
  VORN::ChatRoomType type = VORN::ChatRoomType::DirectChat;
  // The circle's id, or the partner's user id.
  int64_t id = 0;

  ChatDrafts::Room Key() const { return {type, id}; }
  static bool isMessageSendSelf(const VORN::ChatMessageBase& message);
  // `circleId` is 0 for a direct push. Such a message of the player's own belongs to any room of that kind.
  bool IsMessageToSelf(int64_t circleId, const VORN::ChatMessageBase& message) const;
  // Counts somebody else's pushed message as unread when it is this room's. A system message must also be
  // newer than the circle's read mark.
  void Count(int64_t circleId, const VORN::ChatMessageBase& message) const;
  void UpDateUnreadChatNumber() const;
};

// Waits a frame, and connects or joins the chat hub when the login has not.
engine::Routine<> EnsureChatHub();
// False while the connection is down, and until the player has joined the chat again.
bool IsChatHubJoined();
// Until then. A join that the server has refused is tried again.
engine::Routine<> AwaitChatHubJoined();

}
