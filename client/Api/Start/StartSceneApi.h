#pragma once

// What the title asks of the server: accounts and sessions, and the day's check-in that the way home begins
// with. Each routine makes one call and ends with it. The player has been told of a failure by then;
// `errorCallback` only hears that there was one, and nothing has been changed. The one exception: an account
// that the server has given but that can't be written down stays the device's, in memory.

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/RewardInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class StartSceneApi {
public:
  using Rewards = VORN::List<VORN::Ref<VORN::RewardInfo>>;

  // A new account for this device; there may be none yet. When the server refuses the name, the answer is its
  // reason, which nobody has told the player, and `errorCallback` isn't called. Absent otherwise.
  static engine::Routine<base::Text> CreateAccount(base::Text name, ErrorCallback errorCallback);
  // Opens a session with the device's account. Calls nothing while there is one.
  static engine::Routine<> Authenticate(ErrorCallback errorCallback);
  static engine::Routine<> GetHeader(ErrorCallback errorCallback);
  // The circles that the player has joined.
  static engine::Routine<> CircleService(ErrorCallback errorCallback);
  // By which messages reach this device. A failure changes nothing.
  static engine::Routine<> SendRegistrationToken(base::Text token);
  // Once a day the server gives something; what it gives is the player's when `callback` hears of it.
  static engine::Routine<> Checkin(Callback<Rewards> callback, ErrorCallback errorCallback);
  // Takes the account of another device over, by its ID and the password that was chosen there.
  static engine::Routine<> StartDataTransfer(uint64_t code, base::Text password,
                                             std::function<void()> callback, ErrorCallback errorCallback);
};

}
