// Downloads over the loopback address, against the bare library. The two take turns, so that a busy machine
// holds both back alike. "ofCurl" is the median of our throughput over the library's, "ofCurlByCpu" the same
// by the time that the receiving thread computed, which holds on a busy machine too.

#include <algorithm>
#include <chrono>
#include <ctime>
#include <filesystem>

#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include "core/Tools/Http/QueltoHttp.h"
#include "tests/core/Tools/TestServer.h"

namespace {

using ツール::QueltoHttp;

TestServer::Answer Serve(std::size_t size) {
  return [answer = TestServer::Ok(std::string(size, 'x'))](int socket, auto&) {
    return TestServer::Send(socket, answer);
  };
}

// Takes everything and keeps nothing, so that only the way counts and not what fresh memory costs.
struct Drain : base::MemoryStream {
  void Write(std::span<const uint8_t>) override {}
};

double ThreadSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

struct Outcome {
  int64_t bytes = 0;
  double computed = 0, passed = 0;
};

Outcome Ours(const std::string& url, bool keeps) {
  auto http = std::make_shared<QueltoHttp>(url);
  if (!keeps) http->OutputStream = std::make_shared<Drain>();
  double computed = 0;
  http->OnPrepareSend([&](auto&) { computed -= ThreadSeconds(); });
  http->OnComplete([&](auto&) { computed += ThreadSeconds(); });
  http->RequestAsync().Wait();
  http->Content = nullptr;
  return {http->RecievedSize(), computed};
}

std::size_t Keep(const char* bytes, std::size_t, std::size_t count, void* output) {
  if (auto* content = static_cast<std::vector<char>*>(output))
    content->insert(content->end(), bytes, bytes + count);
  return count;
}

Outcome Bare(CURL* easy, const std::string& url, bool keeps, std::size_t size) {
  double start = ThreadSeconds();
  std::vector<char> content;
  if (keeps) content.reserve(size);
  curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
  curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, Keep);
  curl_easy_setopt(easy, CURLOPT_WRITEDATA, keeps ? &content : nullptr);
  curl_easy_perform(easy);
  curl_off_t recieved = 0;
  curl_easy_getinfo(easy, CURLINFO_SIZE_DOWNLOAD_T, &recieved);
  return {recieved, ThreadSeconds() - start};
}

double Median(std::vector<double> values) {
  std::ranges::sort(values);
  return values[values.size() / 2];
}

void Download(benchmark::State& state) {
  auto size = std::size_t(state.range(0)) << 20;
  bool keeps = state.range(1);
  TestServer server(Serve(size));
  auto* easy = curl_easy_init();
  auto measure = [&](auto download) {
    auto start = std::chrono::steady_clock::now();
    Outcome outcome = download();
    outcome.passed = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    if (outcome.bytes != int64_t(size)) state.SkipWithError("not all came");
    return outcome;
  };
  std::vector<double> byClock, byCpu;
  for (auto _ : state) {
    auto ours = measure([&] { return Ours(server.Url(), keeps); });
    auto bare = measure([&] { return Bare(easy, server.Url(), keeps, size); });
    state.SetIterationTime(ours.passed);
    byClock.push_back(bare.passed / ours.passed);
    byCpu.push_back(bare.computed / ours.computed);
  }
  curl_easy_cleanup(easy);
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(size));
  state.counters["ofCurl"] = Median(byClock);
  state.counters["ofCurlByCpu"] = Median(byCpu);
}
BENCHMARK(Download)
    ->ArgNames({"MiB", "inMemory"})
    ->ArgsProduct({{10, 100}, {0, 1}})
    ->Iterations(41)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// What is left once the pool's workers have idled long enough to go.
void AThousandRequests(benchmark::State& state) {
  auto count = [](const char* folder) {
    return double(std::distance(std::filesystem::directory_iterator(folder), {}));
  };
  auto idle = [] { std::this_thread::sleep_for(std::chrono::seconds(11)); };
  TestServer server(Serve(1000));
  Ours(server.Url(), true);
  idle();
  double threads = count("/proc/self/task"), files = count("/proc/self/fd");
  for (auto _ : state) Ours(server.Url(), true);
  idle();
  state.counters["threadsLeft"] = count("/proc/self/task") - threads;
  state.counters["filesLeft"] = count("/proc/self/fd") - files;
}
BENCHMARK(AThousandRequests)->Iterations(1000)->UseRealTime()->Unit(benchmark::kMicrosecond);

}
