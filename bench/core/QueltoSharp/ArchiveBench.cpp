// Opening an archive of many records, and reading one against the bare libraries: one pass that reads the
// file, one that deciphers, one that unpacks. The two take turns, so that a busy machine slows both alike;
// "percent" is the archive's speed where theirs is 100.

#include <benchmark/benchmark.h>
#include <openssl/evp.h>
#include <unistd.h>
#include <zstd.h>

#include <ctime>
#include <filesystem>

#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"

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

std::shared_ptr<base::Stream> Write(bool compressed, ENCODE encode, int records,
                                    std::span<const uint8_t> content) {
  {
    WaveFormWriter writer(UltraQueltoStream::OpenWrite(TempPath()));
    writer.Compression = compressed;
    writer.SetCryptoKey(Ck(Key), encode);
    writer.BeginTransaction();
    for (int i = 0; i < records; ++i) writer.WriteRecord("record" + std::to_string(i), content);
    writer.CommitTransaction();
  }
  return Unnamed(UltraQueltoStream::OpenRead(TempPath()));
}

void Open50000Records(benchmark::State& state) {
  auto file = Write(false, ENCODE::MARNELL, 50'000, std::vector<uint8_t>(100));
  for (auto _ : state) {
    WaveFormReader reader;
    reader.SetCryptoKey(Ck(Key));
    reader.LoadHeader(*file);
    benchmark::DoNotOptimize(reader.GetRecordByName("record49999"));
  }
}
BENCHMARK(Open50000Records)->Unit(benchmark::kMillisecond);

// The same work in three calls, each over the whole of the content.
class BareLibraries {
public:
  BareLibraries(bool packed, const EVP_CIPHER* cipher, std::span<const uint8_t> rows)
      : packed_(packed), cipher_(cipher), stored_(rows.begin(), rows.end()), plain_(rows.size()) {
    if (packed) {
      stored_.resize(ZSTD_compressBound(rows.size()));
      stored_.resize(
          ZSTD_compress(stored_.data(), stored_.size(), rows.data(), rows.size(), ZSTD_CLEVEL_DEFAULT));
    }
    // These ciphers undo themselves.
    Decipher(stored_.data());
    // In pieces like the archive's: the system keeps a file that came in one go in larger pages, and reads it
    // twice as fast.
    constexpr std::size_t BlockAndMark = 128 * 1024 + 16;
    for (std::size_t at = 0; at < stored_.size(); at += BlockAndMark)
      file_->Write(std::span(stored_).subspan(at, std::min(BlockAndMark, stored_.size() - at)));
  }
  ~BareLibraries() { EVP_CIPHER_CTX_free(context_); }

  void Read(std::span<uint8_t> output) {
    file_->SetPosition(0);
    file_->Read(stored_);
    Decipher(packed_ ? plain_.data() : output.data());
    if (packed_) ZSTD_decompress(output.data(), output.size(), plain_.data(), stored_.size());
  }

private:
  void Decipher(uint8_t* output) {
    const uint8_t key[32] = {1}, nonce[12] = {};
    int done;
    EVP_DecryptInit_ex(context_, cipher_, nullptr, key, nonce);
    EVP_DecryptUpdate(context_, output, &done, stored_.data(), int(stored_.size()));
  }

  bool packed_;
  const EVP_CIPHER* cipher_;
  std::vector<uint8_t> stored_, plain_;
  std::shared_ptr<UltraQueltoStream> file_ = Unnamed(UltraQueltoStream::OpenReadWrite(TempPath()));
  EVP_CIPHER_CTX* context_ = EVP_CIPHER_CTX_new();
};

void ReadRecord(benchmark::State& state, ENCODE encode, const EVP_CIPHER* cipher) {
  bool packed = state.range(0);
  auto rows = Rows();
  auto file = Write(packed, encode, 1, rows);
  WaveFormReader reader;
  reader.SetCryptoKey(Ck(Key));
  reader.LoadHeader(*file);
  BareLibraries bare(packed, cipher, rows);

  std::vector<uint8_t> output(rows.size());
  auto secondsOf = [&](auto&& read) {
    std::ranges::fill(output, 0);
    auto start = std::clock();
    read();
    double seconds = double(std::clock() - start) / CLOCKS_PER_SEC;
    if (output != rows) state.SkipWithError("Something else came out");
    return seconds;
  };
  double ours = 0, theirs = 0;
  for (auto _ : state) {
    double seconds = secondsOf([&] { reader.GetStream(0, file)->Read(output); });
    state.SetIterationTime(seconds);
    ours += seconds;
    theirs += secondsOf([&] { bare.Read(output); });
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(rows.size()));
  state.counters["percent"] = 100 * theirs / ours;
}

void BothForms(benchmark::internal::Benchmark* bench) {
  bench->ArgName("packed")->Arg(0)->Arg(1)->UseManualTime()->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(ReadRecord, MARNELL, ENCODE::MARNELL, EVP_aes_256_gcm())->Apply(BothForms);
BENCHMARK_CAPTURE(ReadRecord, HALVORNE, ENCODE::HALVORNE, EVP_chacha20_poly1305())->Apply(BothForms);

}
