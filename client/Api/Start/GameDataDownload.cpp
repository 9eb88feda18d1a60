#include "client/Api/Start/GameDataDownload.h"

#include "base/Log.h"
#include "client/Api/Start/MasterDataLoad.h"
#include "client/Frame/DiskSpace.h"
#include "client/Loader/DownloadResourceManager.h"

namespace Vorn {

namespace {

LoginFailure NoMasterData() { return LoginFailure::TryElsewhere("データの取得に失敗しました。"); }

// A better connection is no help to a player whose disk is full.
engine::Routine<> FailDownload(LoginFailure failure) {
  if (co_await DiskSpace::IsUsedUp()) failure.Text = DiskSpace::Message;
  throw failure;
}

}

GameDataDownload::GameDataDownload() {
  downloader_->OnDownloadComplete.Add([this] { masterData_ = Progress::Complete; });
  downloader_->OnError.Add([this] { masterData_ = Progress::Failed; });
}

engine::Routine<> GameDataDownload::MasterData(base::Text resourceServer) {
  // The file that is replaced may still be read from.
  co_await engine::Until([] { return !MasterDataLoad::IsRunning(); });
  masterData_ = Progress::Running;
  auto address = resourceServer.Str() + "/client-master/dev/";
  // Refused while an earlier download is being cancelled.
  co_await engine::Until([&] { return downloader_->StartDownload(address, false); });
  co_await engine::Until([this] { return masterData_ != Progress::Running; });
  if (masterData_ == Progress::Failed) co_await FailDownload(NoMasterData());
  MasterDataLoad::Begin(downloader_->MasterDatum());
}

engine::Routine<> GameDataDownload::ResourceList() {
  // The answer may come when the login has ended.
  auto list = std::make_shared<Progress>(Progress::Running);
  try {
    DownloadResourceManager::LoadDownloadResourceList([list] { *list = Progress::Complete; },
                                                      [list] { *list = Progress::Failed; });
  } catch (const std::exception&) {
    base::Log::CurrentException("fetching the resource list");
    *list = Progress::Failed;
  }
  co_await engine::Until([list] { return *list != Progress::Running; });
  if (*list == Progress::Failed) {
    co_await FailDownload({"情報", "リソースリストの取得に失敗しました。\nアプリを再起動します。"});
  }
}

engine::Routine<> GameDataDownload::WaitForTables() {
  if (!co_await MasterDataLoad::Wait()) throw NoMasterData();
}

}
