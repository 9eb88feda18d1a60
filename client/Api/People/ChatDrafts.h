#pragma once

#include <map>
#include <utility>

#include "core/Shared/Hubs/ChatMessage.h"

namespace Vorn {

// What the player has typed into a room and not sent. It stays until another player plays.
class ChatDrafts {
public:
  // `roomId` is the circle's id, or the partner's user id.
  static base::Text& Of(VORN::ChatRoomType type, int64_t roomId) { return drafts_[{type, roomId}]; }
  static void Forget() { drafts_.clear(); }

private:
  static inline std::map<std::pair<VORN::ChatRoomType, int64_t>, base::Text> drafts_;
};

}
