#pragma once

// A device that knows nothing yet, and the least of a world that a login can go through.

#include "base/Home.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Frame/Modules.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/DownloadResourceManager.h"
#include "core/Beit/BeitConvert.h"
#include "core/Master/MasterArchive.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/MasterDatumDownloader.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "core/Shared/Services/UserService.h"
#include "core/State/UserData.h"
#include "core/Wire/ServerAddress.h"
#include "server/Content/ContentServer.h"
#include "tests/client/Net/NetScreen.h"

namespace Vorn {

struct LoginScreen : NetScreen {
  template <class T> using Records = VORN::List<VORN::Ref<T>>;

  void SetUp() override {
    base::Home::Set(local.folder.path / "home");
    NetScreen::SetUp();
    RegisterModules();
    BackgroundDownloaderDispatcher_IE::Rubynize();
    BackgroundDownloader::CreateInstance();
    DownloadResourceCacheController::Initialize();
    MasterDatumDownloader::PathInitialize();
    PurchaseManager::CreatePurchaseObject();
    OpenServers();
    engine::Scenes::Load("Start");
    RunUntil([] { return bool(DialogManager::Instance()); });
  }
  void TearDown() override {
    NetScreen::TearDown();
    BackgroundDownloader::DestroyInstance();
    DownloadResourceManager::SetResourceVersion("");
    Account::Instance() = {};
    UserData::Dispose();
    base::Home::Set({});
  }

  // The device has an account, but no session.
  void CreateAccount() {
    std::string identifier(36, 'u');
    auto code = local.accounts.Create(identifier, "みさき", VORN::UserGender::Man);
    Account::OverwriteSaveInheritedUser(identifier, code, "", "", "みさき");
  }
  void PublishArchive(const base::List<uint8_t>& archive) const {
    auto folder = Published() / "client-master" / "dev";
    auto info = MasterArchive::Describe(archive, "Master.wav", "").Seal();
    base::ReplaceFile(folder / "Master.wav", std::span<const uint8_t>(archive));
    base::ReplaceFile(folder / "master_datum.info", std::span<const uint8_t>(info));
  }
  // With one character and one product.
  static base::List<uint8_t> SoundArchive() {
    using BeitLeader::BeitConvert;
    base::List<CharacterObzekt::Obzekt> characters{{.id = 1002}};
    base::List<PlatformProductObzekt::Obzekt> products{
        {.id = 1, .platform = "Google", .productId = "stones"}};
    return MasterArchive::Write({{"CharacterObzekt", BeitConvert::SerializeObzekt(characters)},
                                 {"PlatformProductObzekt", BeitConvert::SerializeObzekt(products)}});
  }
  // Waits for a dialog, reads it and closes it.
  static std::string Read() {
    RunUntil([] { return !Seen().empty(); });
    auto seen = Seen();
    DialogManager::Instance()->OnCloseCurrentDialog();
    return seen;
  }

  std::optional<server::ContentServer> content;
  std::atomic<int> chatJoins = 0;

private:
  std::filesystem::path Published() const { return local.folder.path / "published"; }

  void OpenServers() {
    using namespace VORN;
    PublishArchive(SoundArchive());
    DownloadResource::Save({{.path = "anything.lzh"}}, Published() / "download_resources.lzh");
    content.emplace(Published(), 0);

    // A server may send nothing where a record belongs.
    local.services.On(ICardService::GetCardList,
                      [](auto&) { return Records<UserCardInfo>{UserCardInfo{.Id = 11}, nullptr}; });
    local.services.On(ICardService::GetDeckList, [](auto&) { return Records<UserDeckInfo>(); });
    local.services.On(IItemBoxService::ListUserItemAsync, [](auto&) { return Ref<ItemBoxInfo>(); });
    local.services.On(IUserService::GetUserHonorList, [](auto&) { return Records<UserHonorInfo>(); });
    local.services.On(ICheckinService::CheckinAsync, [](auto&) { return Records<RewardInfo>(); });
    local.services.On(ILoginBonusService::GetLoginBonusAsync,
                      [](auto&) { return Records<LoginBonusInfo>(); });
    local.hubs.Add<IChatHub>().On(IChatHub::JoinChatAsync, [this](auto&) { ++chatJoins; });
    local.Listen();
    ServerAddress{.Host = "127.0.0.1",
                  .Port = local.listener->Port(),
                  .ContentPort = content->Port(),
                  .ProcessId = getpid(),
                  .ControlKey = "key",
                  .Certificate = local.identity.certificate}
        .Write(ServerAddress::File());
  }
};

}
