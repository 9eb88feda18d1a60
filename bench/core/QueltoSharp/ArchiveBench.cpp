// Opening an archive of many records, and reading one against the bare libraries: one pass that reads the
// file, one that deciphers, one that unpacks.

#include <benchmark/benchmark.h>
#include <openssl/evp.h>
#include <unistd.h>
#include <zstd.h>

#include <filesystem>

#include "core/QueltoSharp/WaveFormReader.h"
#include "core/QueltoSharp/WaveFormWriter.h"

using namespace QueltoSharp;

namespace {

const std::vector<uint8_t> Key(16, 1);
constexpr std::size_t Size = 64 << 20;

// Rows of a table, more or less: packs to a third.
std::vector<uint8_t> Rows() {
  std::vector<uint8_t> bytes;
  uint32_t state = 1;
  while (bytes.size() < Size) {
    state = state * 1664525 + 1013904223;
    auto row = "Id=" + std::to_string(state >> 12) + ";Name=card" + std::to_string(bytes.size() % 977) + ";";
    bytes.insert(bytes.end(), row.begin(), row.end());
  }
  return bytes;
}

std::filesystem::path TempPath() {
  return std::filesystem::temp_directory_path() / ("vorn-archive-bench" + std::to_string(getpid()));
}
// A file that goes when it is closed.
std::shared_ptr<UltraQueltoStream> Unnamed(std::shared_ptr<UltraQueltoStream> file) {
  std::filesystem::remove(TempPath());
  return file;
}

std::shared_ptr<base::Stream> Write(bool compressed, int records, std::span<const uint8_t> content) {
  {
    WaveFormWriter writer(UltraQueltoStream::OpenWrite(TempPath()));
    writer.Compression = compressed;
    writer.SetCryptoKey(Ck(Key), ENCODE::MARNELL);
    writer.BeginTransaction();
    for (int i = 0; i < records; ++i) writer.WriteRecord("record" + std::to_string(i), content);
    writer.CommitTransaction();
  }
  return Unnamed(UltraQueltoStream::OpenRead(TempPath()));
}

void Open50000Records(benchmark::State& state) {
  auto file = Write(false, 50'000, std::vector<uint8_t>(100));
  for (auto _ : state) {
    WaveFormReader reader;
    reader.SetCryptoKey(Ck(Key));
    reader.LoadHeader(*file);
    benchmark::DoNotOptimize(reader.GetRecordByName("record49999"));
  }
}
BENCHMARK(Open50000Records)->Unit(benchmark::kMillisecond);

void ReadRecord(benchmark::State& state) {
  auto file = Write(state.range(0), 1, Rows());
  WaveFormReader reader;
  reader.SetCryptoKey(Ck(Key));
  reader.LoadHeader(*file);
  std::vector<uint8_t> output(Size + 100);
  for (auto _ : state) {
    auto stream = reader.GetStream(0, file);
    while (stream->Read(output) > 0) {
    }
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Size));
}
BENCHMARK(ReadRecord)->ArgName("packed")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void BareLibraries(benchmark::State& state) {
  auto rows = Rows();
  std::vector<uint8_t> content = rows, key(32, 1), nonce(12), plain(rows.size()), output(rows.size());
  if (state.range(0)) {
    content.resize(ZSTD_compressBound(rows.size()));
    content.resize(
        ZSTD_compress(content.data(), content.size(), rows.data(), rows.size(), ZSTD_CLEVEL_DEFAULT));
  }
  auto file = Unnamed(UltraQueltoStream::OpenReadWrite(TempPath()));
  file->Write(content);
  auto* context = EVP_CIPHER_CTX_new();
  EVP_DecryptInit_ex(context, EVP_aes_256_gcm(), nullptr, key.data(), nonce.data());
  for (auto _ : state) {
    int done;
    file->SetPosition(0);
    file->Read(content);
    EVP_DecryptInit_ex(context, nullptr, nullptr, nullptr, nonce.data());
    EVP_DecryptUpdate(context, plain.data(), &done, content.data(), int(content.size()));
    if (state.range(0)) {
      // The cipher's output is no use to the unpacker here: another key made it.
      benchmark::DoNotOptimize(ZSTD_decompress(output.data(), output.size(), content.data(), content.size()));
    }
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Size));
  EVP_CIPHER_CTX_free(context);
}
BENCHMARK(BareLibraries)->ArgName("packed")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}
