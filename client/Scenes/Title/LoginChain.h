#pragma once

// What a tap on the title sets off, step after step: an account for a new player, a session, the game's data,
// the player's possessions, the store, pushed messages, the chat. Each step waits for the one before it.
//
// A step that fails ends the chain; the player has read why by then. What was reached stays reached: the next
// tap begins anew, but an account, a session and downloaded data are not asked for twice.

#include "client/Api/Start/StartSceneApi.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Master/MasterDatumDownloader.h"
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

  void OnCreated() override;
  void OnDestroyed() override { masterDownloader_->Dispose(); }

private:
  // The player knows already.
  struct Failed {};
  // A dialog tells what went wrong, and the chain ends when it closes.
  struct FailedWith {
    base::Text title, text;
  };
  // Whether a call has reported its failure. Calls may outlive the step, so they share it.
  class Outcome {
  public:
    operator ErrorCallback() const {
      return [failed = failed_] { *failed = true; };
    }
    void Fail() const { *failed_ = true; }
    bool HasFailed() const { return *failed_; }
    void Check() const {
      if (HasFailed()) throw Failed();
    }

  private:
    std::shared_ptr<bool> failed_ = std::make_shared<bool>(false);
  };

  engine::Routine<> Steps(base::Text resourceServer);
  void SaveWhatIsOwed();
  void TakeOldKeys();
  engine::Routine<base::Text> InputName();
  engine::Routine<> MasterDataDownload(base::Text resourceServer);
  engine::Routine<> ResourceListDownload();
  engine::Routine<> GetUserData();
  engine::Routine<> FillTables();
  engine::Routine<> SetupPurchase();
  engine::Routine<> PushNotificationRegister(bool isNewcomer, base::Text nickname);
  engine::Routine<> ChatAccess();
  engine::Routine<> CheckFinishTutorial();
  engine::Routine<> ToHome();

  State state_ = State::None;
  std::shared_ptr<MasterDatumDownloader> masterDownloader_ = std::make_shared<MasterDatumDownloader>();
  // Set by the downloader's events.
  bool isMasterThere_ = false, hasMasterFailed_ = false;
};

}
