// What a sealed container costs beyond the bare cipher and one copy of its content.

#include <benchmark/benchmark.h>
#include <openssl/evp.h>

#include "core/QueltoSharp/Ciphers/LHC.h"

using namespace QueltoSharp;

namespace {

const std::vector<uint8_t> Content(16 << 20, 42);
const std::vector<uint8_t> Key(16, 1);

void OpenContainer(benchmark::State& state) {
  LHC codec(std::make_shared<Ck>(Key, Key));
  auto sealed = codec.Encode(Content, ENCODE::MARNELL_CBC);
  for (auto _ : state) benchmark::DoNotOptimize(codec.Decode(*sealed.Data));
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Content.size()));
}
BENCHMARK(OpenContainer)->Unit(benchmark::kMillisecond);

void BareCipher(benchmark::State& state) {
  std::vector<uint8_t> key(32, 1), nonce(12), output(Content.size());
  auto* context = EVP_CIPHER_CTX_new();
  EVP_DecryptInit_ex(context, EVP_aes_256_gcm(), nullptr, key.data(), nonce.data());
  for (auto _ : state) {
    int done;
    EVP_DecryptInit_ex(context, nullptr, nullptr, nullptr, nonce.data());
    EVP_DecryptUpdate(context, output.data(), &done, Content.data(), int(Content.size()));
    benchmark::DoNotOptimize(std::vector<uint8_t>(output));
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Content.size()));
  EVP_CIPHER_CTX_free(context);
}
BENCHMARK(BareCipher)->Unit(benchmark::kMillisecond);

}
