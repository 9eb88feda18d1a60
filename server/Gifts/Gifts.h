#pragma once

// Gifts from player to player. A gift leaves the sender's box when it is sent and ends exactly once: the
// receiver takes it, or it goes back, when the sender cancels or its time is over. State and possessions
// change in one step of the database.
//
// An expired gift goes back when the sender's device next reads the box, at its login: it wouldn't notice
// before.

#include "core/Shared/Services/GiftService.h"
#include "server/Chat/Chat.h"
#include "server/Players/Deeds.h"

namespace server {

class Gifts {
public:
  using Info = VORN::DirectMessageGiftInfo;

  explicit Gifts(World& world);

  Info Send(int64_t userId, int64_t receiverId, VORN::GiftContentType type, int64_t contentId,
            int32_t quantity);
  Info Receive(int64_t userId, int64_t giftId) {
    return EndBy(&Info::ReceiverUserId, userId, giftId, VORN::GiftState::Received);
  }
  Info Cancel(int64_t userId, int64_t giftId) {
    return EndBy(&Info::SenderUserId, userId, giftId, VORN::GiftState::Canceled);
  }
  // Gives back what that player has sent and nobody took in time.
  void ReturnExpired(int64_t senderId);
  // As it stands now. Refuses an unknown id.
  Info Current(int64_t giftId) const;

private:
  // Refuses unless the player is that party of a pending gift.
  Info EndBy(int64_t Info::* party, int64_t userId, int64_t giftId, VORN::GiftState state);
  void End(Info& gift, VORN::GiftState state);
  void TakeFromSender(const Info& gift);

  Database& database_;
  const Players& players_;
  Possessions& possessions_;
  const Relations& relations_;
  Deeds& deeds_;
  Chat& chat_;
  Shelf<int64_t, Info> gifts_{database_, "gift"};
  Shelf<int64_t, VORN::List<int64_t>> pending_{database_, "pending gifts"};
  Shelf<base::Text, int64_t> counters_{database_, "counter"};
};

}
