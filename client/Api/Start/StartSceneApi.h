#pragma once

// What the title asks of the server: accounts and sessions, and the day's check-in that the way home begins
// with. Without an answer nothing has been changed, with one exception: an account that the server has given
// but that can't be written down stays the device's, in memory.

#include "client/Api/Circles/Delivery.h"
#include "client/Net/Answer.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

class StartSceneApi {
public:
  using Rewards = VORN::List<VORN::Ref<VORN::RewardInfo>>;
  // What has become of a new account. The server may refuse the name; its reason is told to nobody else.
  struct Creation {
    bool isCreated = false;
    base::Text refusal;
  };

  // A new account for this device; there may be none yet.
  static engine::Routine<Creation> CreateAccount(base::Text name);
  // Opens a session with the device's account. Calls nothing while there is one.
  static Asking<void> Authenticate();
  static Asking<VORN::Ref<VORN::HeaderInfo>> GetHeader();
  // The circles that the player has joined.
  static Asking<Delivery::Circle::List> CircleService();
  // By which messages reach this device. A failure changes nothing.
  static Asking<void> SendRegistrationToken(base::Text token);
  // Once a day the server gives something, which is the player's when the routine ends.
  static Asking<Rewards> Checkin();
  // Takes the account of another device over, by its ID and the password that was chosen there.
  static Asking<void> StartDataTransfer(uint64_t code, base::Text password);
};

}
