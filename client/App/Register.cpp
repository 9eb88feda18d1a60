#include "client/App/Register.h"

#include "client/Api/Circles/Delivery.h"
#include "client/App/RuntimeInitializer.h"
#include "client/Common/Account/AccountDeleteApplyingDialog.h"
#include "client/Common/Downloads/BackgroundDownloadDisplay.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/Modules.h"
#include "client/Frame/Register.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Net/NetHooks.h"
#include "client/Net/TitleMessage.h"
#include "client/Sound/Register.h"
#include "client/Ui/Register.h"
#include "client/Ui/UiHooks.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Tools/InchikiDispatcher.h"
#include "engine/Controls/Register.h"
#include "engine/Motion/Register.h"
#include "engine/Ui/Register.h"

namespace Vorn {

void RegisterGame() {
  engine::RegisterUi();
  engine::RegisterMotion();
  engine::RegisterControls();
  RegisterSound();
  RegisterUi();
  RegisterFrame();
  RegisterModules();

  FrameHooks::Get().Initialize = RuntimeInitializer::Initialize;
  UiHooks::Get().CloseLoading = LoadingManager::CloseLoading;
  UiHooks::Get().ToTitle = SceneManager::ToTitle;
  NetHooks::Get().MakeAccountDeleteApplying = [](auto& password, auto& userId, auto& userName) {
    auto& notice = AccountDeleteApplyingDialog::Create();
    notice.SetDatum(password, userId, userName);
    return engine::Handle<DialogContent>(notice);
  };
  NetHooks::Get().KeepOwnCircles = Delivery::Circle::SetSubscribedCircles;
  DownloadResourceManager::DiskFull = BackgroundDownloadDisplay::TellOfFullDisk;
  // Whoever misses a row may be on any thread.
  MasterDataCollection::MissingRow = [] {
    ツール::InchikiDispatcher::Invoke(
        [] { engine::StartRoutine(TitleMessage::Show("データが更新されました。タイトルに戻ります。")); });
  };
  CharacterCardUtility::HasPictures = [](auto& imageId) {
    return DownloadResourceManager::CreateDownloadFileInfoFromResource(Bundles::CardDeckImage(imageId)) !=
           nullptr;
  };
}

}
