#pragma once

// What the player has written into chats and perhaps nobody has read: the text in each room's field, and the
// messages on their way. All of it outlives the room's screen and the session, and stays until another player
// plays.
//
// A message that was refused, or never left the device, goes back into its room's field. When the connection
// has ended before the answer came, only the room's log can tell whether the message has arrived. The log is
// loaded whenever the room is opened or the connection is back, so a text is neither lost nor sent twice.

#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "core/Shared/Hubs/ChatMessage.h"
#include "core/Wire/CallResults.h"

namespace Vorn {

class ChatDrafts {
public:
  // The id is the circle's, or the partner's user id.
  using Room = std::pair<VORN::ChatRoomType, int64_t>;

  struct Message {
    Room room;
    // Either a text or a stamp.
    base::Text text;
    int64_t stampId = 0;
    // Older messages of the room are others.
    base::DateTimeOffset after;
    enum { OnItsWay, Unknown, Lost } state = OnItsWay;
  };
  using Sent = std::shared_ptr<Message>;

  static base::Text& TextOf(Room room) { return texts_[room]; }

  static Sent Begin(Message message);
  static void End(const Sent& message, const HubOutcome& outcome);
  // The server has pushed a message of the player's own, for a direct one without telling to whom it went.
  // Absent when no room has sent it. `circleId` is 0 for a direct message.
  static std::optional<Room> Arrived(int64_t circleId, const VORN::ChatMessageBase& message);
  // Decides about the room's messages whose answers were lost.
  static void Compare(Room room, VORN::ChatMessageLog log);
  // The first text that didn't reach the room, or null. The caller has it then.
  static Sent TakeLost(Room room);

  static void Forget();

private:
  static inline std::map<Room, base::Text> texts_;
  // In the order in which they were sent.
  static inline std::vector<Sent> sent_;
};

}
