#include "client/App/RuntimeInitializer.h"

#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Common/Jobs/DispatcherObject.h"
#include "client/Common/Platform/AttributionManager.h"
#include "client/Frame/FrameHooks.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Overlays/CommonCanvasManager.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "client/Ui/TapEffects/TapEffectCanvasManager.h"
#include "core/Master/MasterDatumDownloader.h"
#include "core/QueltoSharp/JniHelperEx.h"
#include "core/QueltoSharp/Library.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"
#include "core/Tools/Assets/StreamingAssetLoader.h"
#include "core/Tools/Http/QueltoHttp.h"
#include "core/Tools/Http/WebRequestDictator.h"
#include "core/Tools/Settings.h"

namespace Vorn {

void RuntimeInitializer::Initialize() {
  if (isInitialized_) return;
  // The server tells of its own section.
  Settings::Tell(Settings::Mistakes({"Server"}));
  QueltoSharp::JniHelperEx::InitiateNDK();
  DispatcherObject::CreateInstance();
  ツール::WebRequestDictator::Rubynize();
  ツール::QueltoHttp::Rubynize();
  BackgroundDownloaderDispatcher_IE::Rubynize();
  BackgroundDownloader::CreateInstance();
  DownloadResourceCacheController::Initialize();
  SaveDataUtility::Load();
  StreamingAssetLoader::Rubynize();
  SoundManager::Initialize();
  Account::Load();
  MasterDatumDownloader::PathInitialize();
  CommonCanvasManager::Initialize();
  TapEffectCanvasManager::Initialize();
  ToolTipCanvasManager::Initialize();
  FrameHooks::Get().Communication.Initialize();
  PurchaseManager::CreatePurchaseObject();
  AttributionManager::CreateAttributionObject();
  PurchaseManager::ProductValidated.Add(
      [](const Product& product) { AttributionManager::SendPurchaseEvent(product); });
  UserData::CreateInstance();
  QueltoSharp::Library::Startup();
  isInitialized_ = true;
}

}
