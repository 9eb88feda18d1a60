// A download over the loopback address, against the bare library that writes it into memory too.

#include <benchmark/benchmark.h>
#include <curl/curl.h>

#include "core/Tools/Http/QueltoHttp.h"
#include "tests/core/Tools/TestServer.h"

namespace {

constexpr std::size_t Size = 100 << 20;

const TestServer& Server() {
  static const std::string answer = TestServer::Ok(std::string(Size, 'x'));
  static const auto& server =
      *new TestServer([](int socket, auto&) { return TestServer::Send(socket, answer); });
  return server;
}

void Download(benchmark::State& state) {
  for (auto _ : state) {
    auto http = std::make_shared<ツール::QueltoHttp>(Server().Url());
    http->RequestAsync().Wait();
    if (http->RecievedSize() != Size) state.SkipWithError("not all came");
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Size));
}
BENCHMARK(Download)->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);

std::size_t Take(const char* bytes, std::size_t, std::size_t count, void* output) {
  auto& content = *static_cast<std::vector<char>*>(output);
  content.insert(content.end(), bytes, bytes + count);
  return count;
}

void BareLibrary(benchmark::State& state) {
  auto* easy = curl_easy_init();
  for (auto _ : state) {
    std::vector<char> content;
    content.reserve(Size);
    curl_easy_setopt(easy, CURLOPT_URL, Server().Url().c_str());
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, Take);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &content);
    curl_easy_perform(easy);
    if (content.size() != Size) state.SkipWithError("not all came");
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Size));
  curl_easy_cleanup(easy);
}
BENCHMARK(BareLibrary)->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);

}
