#pragma once

// What a tap on the title sets off, step after step: an account for a new player, a session, the game's data,
// the player's possessions, the store, pushed messages, the chat. Each step waits for the one before it.
//
// A step that fails ends the chain; the player has read why by then. What was reached stays reached: the next
// tap begins anew, but an account, a session and downloaded data are not asked for twice.

#include <filesystem>
#include <vector>

#include "client/Api/Callbacks.h"
#include "client/Api/Start/GameDataDownload.h"
#include "engine/Core/Object.h"

namespace Vorn {

class LoginChain : public engine::Component {
public:
  // Badge is never entered, but counts.
  MEMBER_ENUM(State, None, InputName, InputNameEnd, CreateAccount, Authenticate, MasterDataDownload,
              ResourceListDownload, UserDataSync, GetHeader, CircleList, Badge, SetupPurchase)
  static constexpr int32_t StateCount = int32_t(State::SetupPurchase) + 1;

  State Now() const { return state_; }
  // Whether all went well; the next scene is on its way then.
  engine::Routine<bool> Login(base::Text resourceServer);

private:
  // Ends the chain when the player knows why already; else a step throws a LoginFailure.
  struct Failed {};
  // Makes a facade's call, and throws Failed when that reports a failure.
  static engine::Routine<> Call(std::function<engine::Routine<>(ErrorCallback)> call);

  engine::Routine<> Steps(base::Text resourceServer);
  void SaveWhatIsOwed();
  void TakeOldKeys();
  // Asks for a name until the server takes it. False when another window of the game was quicker: then its
  // account is this one's too.
  engine::Routine<bool> CreateAccount();
  engine::Routine<> TellOfDamagedAccount(std::vector<std::filesystem::path> files);
  // `refusal` says why the server didn't take the name before.
  engine::Routine<> InputName(base::Text refusal);
  engine::Routine<> GetUserData();
  void SaveTitleVoices();
  engine::Routine<> SetupPurchase();
  engine::Routine<> PushNotificationRegister(bool isNewcomer, base::Text nickname);
  engine::Routine<> OpenHubs();
  engine::Routine<> CheckFinishTutorial();
  engine::Routine<> ToHome();

  State state_ = State::None;
  // What a new player has typed; the next try begins with it.
  base::Text name_ = "";
  GameDataDownload gameData_;
};

}
