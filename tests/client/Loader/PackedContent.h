#pragma once

// The game's own content, packed and on a content server of its own, and a new device that has fetched the
// list of it. One serves a whole suite of tests.

#include <cstdlib>
#include <filesystem>
#include <thread>

#include <gtest/gtest.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/DownloadResourceManager.h"
#include "core/Tools/InchikiDispatcher.h"
#include "engine/Files/Assets.h"
#include "server/Content/ContentServer.h"
#include "server/Content/PublishedTables.h"
#include "tools/pack/Packer.h"

namespace Vorn {

class PackedContent {
public:
  // Into a folder beside the program that only tests use: plays that run meanwhile pack for another day.
  explicit PackedContent(const std::filesystem::path& folder) {
    auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / folder;
    Pack(content);
    engine::Bundle::SetBuiltIn(
        std::make_shared<engine::Bundle>(std::make_shared<engine::FolderSource>(content / "built-in")));
    server::OpenPublishedTables(content / "server");
    server_ = std::make_unique<server::ContentServer>(content / "server", 0);
    char name[] = "/tmp/vorn-packed-XXXXXX";
    home_ = mkdtemp(name);
    base::Home::Set(home_);
    FetchList();
  }
  ~PackedContent() {
    DownloadResourceManager::UnloadAllAssetBundle();
    BackgroundDownloader::DestroyInstance();
    server_ = nullptr;
    std::filesystem::remove_all(home_);
  }

private:
  static void Pack(const std::filesystem::path& content) {
    pack::Problems problems;
    pack::Packer packer("content", base::Clock::UtcNow(), problems);
    for (auto& problem : problems) ADD_FAILURE() << problem.Text();
    packer.Pack(content, pack::Cache(pack::Cache::UsualFolder()), [](std::size_t, std::size_t) {});
  }
  void FetchList() {
    ツール::InchikiDispatcher::CreateInstance();
    BackgroundDownloader::CreateInstance();
    DownloadResourceCacheController::Initialize();
    DownloadResourceManager::SetResourceVersion(server_->Address());
    bool isOver = false;
    DownloadResourceManager::LoadDownloadResourceList([&] { isOver = true; }, [&] { isOver = true; });
    while (!isOver) {
      BackgroundDownloaderDispatcher_IE::Update();
      ツール::InchikiDispatcher::Instance()->Update();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  std::unique_ptr<server::ContentServer> server_;
  std::filesystem::path home_;
};

}
