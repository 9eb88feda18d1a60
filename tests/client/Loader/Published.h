/*
 * Gives each test a temporary folder with two halves: "server", which a content server hands out,
 * and "home", where the device keeps its cache. Publish changes the first half and the list; the
 * device learns of it at the next LoadList, and Request or DownloadAll then fetch. There is no
 * main loop in a test, so all waiting goes through Until, which runs the frames itself.
 * StartDevice may be called again at any point while the server lives, and stands for a new start
 * with the old cache.
 */
#pragma once

// A small published world on a content server of its own, and a device that knows nothing yet.

#include <cstdlib>
#include <filesystem>
#include <thread>

#include <gmock/gmock.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Loader/DownloadResourceManager.h"
#include "core/Beit/BeitConvert.h"
#include "core/QueltoSharp/Ciphers/LHC.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/Tools/Assets/AssetFile.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "core/Tools/InchikiDispatcher.h"
#include "server/Content/ContentServer.h"

namespace Vorn {

using Cache = DownloadResourceCacheController;
using Manager = DownloadResourceManager;

struct Published : testing::Test {
  Published() {
    // An array and not a literal, because mkdtemp writes the real name over the six X.
    char name[] = "/tmp/vorn-loader-XXXXXX";
    folder = mkdtemp(name);
    // One attempt each: a refusal is an answer here.
    ツール::QueltoHttp::AutoRetryCountDefault = 1;
    ツール::QueltoHttp::RetryIntervalDefault = 0;
    std::filesystem::create_directories(folder / "server");
    server = std::make_unique<server::ContentServer>(folder / "server", 0);
    StartDevice();
  }
  ~Published() override {
    // What is still on its way would write into the next test's cache.
    BackgroundDownloader::Instance()->CancelDownload();
    // Cancelled requests still need frames to leave the pool. Only when it is empty may the
    // downloader, the server and the folder go, in this order.
    Until([] { return ツール::QueltoHttpRequestPool::ﾃﾞｽ蔵().Count() == 0; });
    BackgroundDownloader::DestroyInstance();
    server = nullptr;
    base::Home::Set({});
    std::filesystem::remove_all(folder);
  }

  // What the program does at its start.
  void StartDevice() {
    // Comes before the cache is initialized, since the cache lies in the home folder. The folder
    // itself isn't emptied.
    base::Home::Set(folder / "home");
    ツール::InchikiDispatcher::CreateInstance();
    BackgroundDownloader::DestroyInstance();
    BackgroundDownloader::CreateInstance();
    Cache::Initialize();
    Manager::UnloadAllAssetBundle();
    Manager::SetResourceVersion(server->Address());
  }

  // A view only: the text must outlive it.
  static std::span<const uint8_t> Bytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
  }
  // The key is made from the name, so what is sealed under one name doesn't open under another.
  static std::string Seal(base::List<uint8_t> plain, const std::string& name) {
    QueltoSharp::LHC codec(DownloadResourceKey::Create(name));
    auto sealed = codec.Encode(plain, QueltoSharp::ENCODE::HALVORNE_CBC);
    return {sealed.Data->begin(), sealed.Data->end()};
  }
  // A bundle with these files.
  static std::string Bundle(const std::string& name,
                            std::initializer_list<std::pair<std::string, std::string>> files) {
    base::List<AssetFile> list;
    for (auto& [path, content] : files) list.push_back({path, {content.begin(), content.end()}});
    return Seal(BeitLeader::BeitConvert::SerializeObzekt(list), name);
  }

  void Publish(const std::string& path, std::string_view content) {
    base::ReplaceFile(folder / "server" / path, content);
    QueltoSharp::QueltoHash hash(DownloadResourceKey::HashSeed);
    hash.Update(Bytes(content));
    // Compares the exact spelling. Publishing a path again replaces its entry and moves it to the
    // end, while a spelling with other capitals stays beside it as a second entry.
    std::erase_if(list, [&](auto& resource) { return resource.path == path; });
    list.push_back({.path = path,
                    .crc = hash.Digest(),
                    .size = int64_t(content.size()),
                    .is_assetbundle = !path.starts_with("sound/")});
    // The hash and size in it are those of the content just written. A test that wants altered
    // content writes the file directly and leaves this list alone.
    DownloadResource::Save(list, folder / "server" / "download_resources.lzh");
  }

  // Frames, until it is so.
  static bool Until(const std::function<bool()>& isSo) {
    // Asks before the first frame, so what is already true costs none. Gives up after 100000
    // frames, at least 50 seconds.
    for (int frame = 0; frame < 100000; ++frame) {
      if (isSo()) return true;
      BackgroundDownloaderDispatcher_IE::Update();
      ツール::InchikiDispatcher::Instance()->Update();
      std::this_thread::sleep_for(std::chrono::microseconds(500));
    }
    return false;
  }
  static bool LoadList() {
    // 0 while nothing has been called, 1 for success, 2 for failure. Both callbacks end the wait,
    // so a failure is told at once.
    int outcome = 0;
    Manager::LoadDownloadResourceList([&] { outcome = 1; }, [&] { outcome = 2; });
    EXPECT_TRUE(Until([&] { return outcome != 0; }));
    return outcome == 1;
  }
  static std::shared_ptr<ResourceRequestGroup> Schedule(std::initializer_list<std::string> names) {
    auto group = std::make_shared<ResourceRequestGroup>();
    for (auto& name : names) group->Add(name);
    BackgroundDownloader::Instance()->ScheduleResourceRequest(group);
    return group;
  }
  // Returns when the group has ended, well or badly, so the caller must look at its state. The
  // group's callbacks haven't been processed yet.
  static std::shared_ptr<ResourceRequestGroup> Request(std::initializer_list<std::string> names) {
    auto group = Schedule(names);
    EXPECT_TRUE(Until([&] { return !group->KeepWaiting(); }));
    return group;
  }
  static std::string PlaceOf(const std::string& path) { return Cache::PlaceOf(path); }
  static bool DownloadAll() {
    // Shared with the callback, which may come after the wait has been given up and this function
    // has returned.
    auto isOver = std::make_shared<bool>(false);
    Manager::DownloadResourceFull([isOver] { *isOver = true; });
    return Until([&] { return *isOver; });
  }

  std::filesystem::path folder;
  std::unique_ptr<server::ContentServer> server;
  // What the server's list says, in the order of publishing. A test that changes it by hand must
  // save it to the server's folder itself.
  DownloadResource::List list = DownloadResource::List::Empty();
};

}
