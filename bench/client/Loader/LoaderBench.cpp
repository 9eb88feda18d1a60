// What a start costs with a full cache, and what a download costs beside the bare library that writes it to
// disk.

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include "base/Home.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "tests/core/Tools/TestServer.h"

namespace Vorn {

using Cache = DownloadResourceCacheController;

// A home of its own for each benchmark, removed with everything in it at the end.
struct Folder {
  Folder() {
    // mkdtemp writes the real name over the X's, so this has to be an array that can be changed.
    char name[] = "/tmp/vorn-bench-XXXXXX";
    path = mkdtemp(name);
    base::Home::Set(path);
    Cache::Initialize();
  }
  ~Folder() { std::filesystem::remove_all(path); }
  std::filesystem::path path;
};

// The list entry that fits this content: its size, and its hash from the seed in
// DownloadResourceKey.
DownloadResource Describe(const std::string& path, const std::string& content) {
  QueltoSharp::QueltoHash hash(DownloadResourceKey::HashSeed);
  hash.Update({reinterpret_cast<const uint8_t*>(content.data()), content.size()});
  return {.path = path, .crc = hash.Digest(), .size = int64_t(content.size())};
}

// 10,000 files of 20 KB, as many as a large list has: the index is read, every file too, and what is missing
// is counted.
void CheckAtStart(benchmark::State& state) {
  // All up to the loop is preparation and isn't timed.
  Folder folder;
  auto list = DownloadResource::List::Empty();
  for (int i = 0; i < 10000; ++i) {
    // The fill byte repeats after 256 files; the paths still differ.
    std::string content(20000, char(i));
    list.push_back(Describe("sprite/card/deck/" + std::to_string(i) + ".lzh", content));
    // The file goes where the resolver puts it, which isn't the path in the list.
    auto path = std::filesystem::path(CacheNameResolver::Resolve(list.back().path));
    std::filesystem::create_directories(path.parent_path());
    auto* file = std::fopen(path.c_str(), "w");
    std::fwrite(content.data(), 1, content.size(), file);
    std::fclose(file);
  }
  DownloadResource::Save(list, Cache::CacheDownloadResourceListPath());
  for (auto _ : state) {
    Cache::Initialize();
    Cache::LoadCacheList(true);
    // any_of stops at the first missing file, so only a complete cache makes a round check all
    // 10,000.
    if (std::ranges::any_of(list, Cache::IsNeedDownload)) state.SkipWithError("a file is missing");
  }
}
BENCHMARK(CheckAtStart)->MinTime(2)->UseRealTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// 104,857,600 bytes.
constexpr std::size_t Size = 100 << 20;
const std::string& Body() {
  static const std::string body(Size, 'x');
  return body;
}
const TestServer& Server() {
  static const std::string answer = TestServer::Ok(Body());
  // Created at the first call and never deleted, so its destructor doesn't run at exit. The answer
  // is static too, and the lambda can use it without a capture.
  static const auto& server =
      *new TestServer([](int socket, auto&) { return TestServer::Send(socket, answer); });
  return server;
}

void Download(benchmark::State& state) {
  Folder folder;
  auto downloader = BackgroundDownloader::CreateInstance();
  auto resource = Describe("large.lzh", Body());
  // Starts the server now, so that the first round doesn't pay for it.
  Server();
  for (auto _ : state) {
    auto info = std::make_shared<BackgroundDownloadInfo>();
    info->Url = Server().Url();
    info->SavePath = folder.path / "large";
    info->ResourceInfo = resource;
    base::Promise<> ended;
    // A failure ends the wait as well, instead of leaving it hanging; the file's size then shows
    // whether all came. `ended` is captured by reference, so the round has to wait for a callback
    // before it goes out of scope.
    info->SuccessImmediateCallback = info->FailImmediateCallback = [&](auto&) { ended.Set(); };
    downloader->InsertDownloadItem(info);
    downloader->RequestSchedule();
    ended.GetTask().Wait();
    if (std::filesystem::file_size(info->SavePath) != Size) state.SkipWithError("not all came");
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Size));
}
// By real time, since the loop mostly waits; the CPU time is that of all threads, not just of this
// one.
BENCHMARK(Download)->MinTime(2)->UseRealTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// The measure for Download: the same server and body. Without a write callback, curl passes what
// arrives to fwrite with the FILE given as WRITEDATA.
void BareLibrary(benchmark::State& state) {
  Folder folder;
  // One handle for all rounds, so curl can keep its connection open between them.
  auto* easy = curl_easy_init();
  auto path = folder.path / "large";
  for (auto _ : state) {
    auto* file = std::fopen(path.c_str(), "w");
    curl_easy_setopt(easy, CURLOPT_URL, Server().Url().c_str());
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, file);
    curl_easy_perform(easy);
    // Closed before the size is read, since the last bytes may still be in its buffer.
    std::fclose(file);
    if (std::filesystem::file_size(path) != Size) state.SkipWithError("not all came");
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Size));
  curl_easy_cleanup(easy);
}
BENCHMARK(BareLibrary)->MinTime(2)->UseRealTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

}
