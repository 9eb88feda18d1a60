#pragma once

// The one account that this device plays with. Whoever has its identifier and code is that player, so the
// file that keeps them is enciphered with a key of this installation. Losing it would lose the player:
//
//   Load   a file that can't be read leaves the program without an account, but stays where it is
//   Save   throws when the file can't be written; the record stays in memory, and HasUnsavedRecord tells the
//          next login to save it before anything else
//
// What the server last said about the player is at hand here too. Main thread only.

#include <filesystem>
#include <memory>

#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/ShopService.h"

namespace Vorn {

class Account {
public:
  // A record that lies in a file of its own.
  struct ILocalSavable {
    virtual ~ILocalSavable() = default;
    virtual std::filesystem::path FilePath() const = 0;
    virtual void Load() = 0;
    virtual void Save() = 0;
    virtual void Delete() = 0;
    virtual bool ExistFile() const = 0;
  };

  struct RegistrationDatum : ILocalSavable {
    static constexpr const char* BasePath = "localization/One.json";
    struct User {
      base::Text guid = "";
      uint64_t code = 0;
      base::Text pushToken = "";
      // The server hands it out when the account is to be deleted.
      base::Text password = "";
      base::Text userName = "";
      FIELDS(guid, code, pushToken, password, userName)
    };
    // Null without an account.
    std::shared_ptr<User> UserDatum;

    std::filesystem::path FilePath() const override;
    void Load() override;
    void Save() override;
    void Delete() override;
    bool ExistFile() const override;

  private:
    // There is a file, but not one that could be read.
    bool isUnreadable_ = false;
  };

  struct AudioSetting {
    float BGM = 1, SE = 1, Voice = 1;
  };

  static Account& Instance();

  // Empty and 0 without an account.
  static base::Text Guid() { return Current().guid; }
  static uint64_t Code() { return Current().code; }
  static base::Text PushToken() { return Current().pushToken; }
  static base::Text AccountDeletePassword() { return Current().password; }
  // As the server knows it, else as it was entered.
  static base::Text Nickname();
  static bool IsCreated() { return !Guid().empty() && Code() != 0; }
  static bool IsBillingLimitOver(int32_t price);
  // The player hasn't finished the tutorial. False before the first header has come.
  static bool IsTutee() { return headerInfo && headerInfo->UserInfo->UserKind == VORN::UserKind::Tutee; }

  static void Load();
  static void Save();
  static void Remove();
  // The file doesn't hold the record as it is now.
  static bool HasUnsavedRecord() { return Instance().isUnsaved_; }
  // A new record in place of the old one, not saved yet.
  static void SetAccount(base::Text guid, uint64_t code, base::Text pushToekn, base::Text password,
                         base::Text userName);
  // The same, saved.
  static void OverwriteSaveInheritedUser(base::Text g, uint64_t c, base::Text t, base::Text p, base::Text u);

  static AudioSetting& AudioSettingData() { return Instance().audioSetting_; }

  // The last ones received; absent before the first.
  static inline VORN::Ref<VORN::HeaderInfo> headerInfo;
  static inline VORN::Ref<VORN::BillingLimitationInfo> billingLimitationInfo;

private:
  static const RegistrationDatum::User& Current();

  RegistrationDatum registrationDatum_;
  AudioSetting audioSetting_;
  bool isUnsaved_ = false;
};

}
