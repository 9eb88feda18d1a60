/*
 * Packs and unpacks five formats by wrapping each library in a Coder, whose Run moves the input
 * and output spans past what the library took and made. Compressor and Decompressor pick the class
 * for a format. RunWhole drives a coder over memory with a growing vector, and Pump drives one
 * between two streams in pieces of 64 KiB. Both call Run until it says End, and give up when the
 * last input brings no more progress. A coder serves one run, as its library state isn't reset.
 */
#include "native/streams/Compression.h"

#include <brotli/decode.h>
#include <brotli/encode.h>
#include <lz4frame.h>
#include <lzma.h>
#include <zlib.h>
#include <zstd.h>

#include <algorithm>
#include <cstring>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/streams/Stream.h"

namespace native {
namespace {

using Input = std::span<const uint8_t>;
using Output = std::span<uint8_t>;

// Packed data names the memory that unpacking it takes. Ours needs 9 MiB at most; 16 is also the most that
// brotli can ask for.
constexpr int MostWindowBits = 24;

// Zlib counts in 32 bits.
uInt Chunk(size_t size) { return uInt(std::min<size_t>(size, 1 << 30)); }

// One body for both directions: Step is deflate or inflate, and End, the matching cleanup
// function, also tells the constructor and Run which of the two this is.
template <int (*Step)(z_stream*, int), int (*End)(z_stream*)> class Zlib : public Coder {
public:
  Zlib() {
    if constexpr (End == deflateEnd) {
      ready_ = deflateInit(&stream_, Z_DEFAULT_COMPRESSION) == Z_OK;
    } else {
      ready_ = inflateInit(&stream_) == Z_OK;
    }
  }
  ~Zlib() override { End(&stream_); }

  State Run(Input& input, Output& output, bool last) override {
    if (!ready_) return State::Failed;
    stream_.next_in = const_cast<uint8_t*>(input.data()), stream_.avail_in = Chunk(input.size());
    stream_.next_out = output.data(), stream_.avail_out = Chunk(output.size());
    // Z_FINISH may be given only when zlib sees all of the remaining input. With 3 GiB left on the
    // last call, avail_in is 1 GiB and the flush stays Z_NO_FLUSH; the stream is finished once the
    // rest fits in one chunk. Inflating needs no finish, as the data marks its own end.
    bool finish = last && End == deflateEnd && stream_.avail_in == input.size();
    int result = Step(&stream_, finish ? Z_FINISH : Z_NO_FLUSH);
    input = input.subspan(size_t(stream_.next_in - input.data()));
    output = output.subspan(size_t(stream_.next_out - output.data()));
    // Z_BUF_ERROR only says that no progress was possible with this input and room. The stream can
    // still go on, so it counts as More, and the callers judge whether the data was cut short.
    return result == Z_STREAM_END                    ? State::End
           : result == Z_OK || result == Z_BUF_ERROR ? State::More
                                                     : State::Failed;
  }

private:
  // Zeroed, so that zlib uses its own allocator and sees no input at init.
  z_stream stream_{};
  bool ready_ = false;
};

class Lzma : public Coder {
public:
  // The decoder's limit is on memory, 1 << 24 bytes or 16 MiB, and data that needs more ends in
  // Failed. With flags 0 it stops after one .xz stream, so that what stands behind it stays in the
  // input.
  explicit Lzma(bool compress)
      : ready_((compress ? lzma_easy_encoder(&stream_, LZMA_PRESET_DEFAULT, LZMA_CHECK_CRC64)
                         : lzma_stream_decoder(&stream_, 1 << MostWindowBits, 0)) == LZMA_OK) {}
  ~Lzma() override { lzma_end(&stream_); }

  State Run(Input& input, Output& output, bool last) override {
    if (!ready_) return State::Failed;
    stream_.next_in = input.data(), stream_.avail_in = input.size();
    stream_.next_out = output.data(), stream_.avail_out = output.size();
    // Once LZMA_FINISH was given, liblzma expects the same action and just the unread rest of that
    // input on later calls, so a caller must not take `last` back or add input.
    auto result = lzma_code(&stream_, last ? LZMA_FINISH : LZMA_RUN);
    input = input.last(stream_.avail_in);
    output = output.last(stream_.avail_out);
    return result == LZMA_STREAM_END                       ? State::End
           : result == LZMA_OK || result == LZMA_BUF_ERROR ? State::More
                                                           : State::Failed;
  }

private:
  // Must stand before ready_: members are initialised in this order, and the initialiser of ready_
  // already sets this stream up.
  lzma_stream stream_ = LZMA_STREAM_INIT;
  bool ready_;
};

class BrotliCompressor : public Coder {
public:
  BrotliCompressor() : state_(BrotliEncoderCreateInstance(nullptr, nullptr, nullptr)) {
    // Half the default quality: nearly as small, and many times as fast.
    if (state_) BrotliEncoderSetParameter(state_, BROTLI_PARAM_QUALITY, 5);
  }
  ~BrotliCompressor() override { BrotliEncoderDestroyInstance(state_); }

  State Run(Input& input, Output& output, bool last) override {
    size_t inputLeft = input.size(), outputLeft = output.size();
    auto* from = input.data();
    auto* to = output.data();
    if (!state_ ||
        !BrotliEncoderCompressStream(state_, last ? BROTLI_OPERATION_FINISH : BROTLI_OPERATION_PROCESS,
                                     &inputLeft, &from, &outputLeft, &to, nullptr)) {
      return State::Failed;
    }
    input = input.last(inputLeft), output = output.last(outputLeft);
    // Finished means that the finish was asked for and all output was taken, so End can't come
    // while packed bytes still wait inside the encoder.
    return BrotliEncoderIsFinished(state_) ? State::End : State::More;
  }

private:
  BrotliEncoderState* state_;
};

class BrotliDecompressor : public Coder {
public:
  BrotliDecompressor() : state_(BrotliDecoderCreateInstance(nullptr, nullptr, nullptr)) {}
  ~BrotliDecompressor() override { BrotliDecoderDestroyInstance(state_); }

  State Run(Input& input, Output& output, bool) override {
    if (!state_) return State::Failed;
    size_t inputLeft = input.size(), outputLeft = output.size();
    auto* from = input.data();
    auto* to = output.data();
    auto result = BrotliDecoderDecompressStream(state_, &inputLeft, &from, &outputLeft, &to, nullptr);
    input = input.last(inputLeft), output = output.last(outputLeft);
    return result == BROTLI_DECODER_RESULT_SUCCESS ? State::End
           : result == BROTLI_DECODER_RESULT_ERROR ? State::Failed
                                                   : State::More;
  }

private:
  BrotliDecoderState* state_;
};

// This one wants room for a whole step, so it fills a buffer of its own first.
class Lz4Compressor : public Coder {
public:
  Lz4Compressor() { ready_ = !LZ4F_isError(LZ4F_createCompressionContext(&context_, LZ4F_VERSION)); }
  ~Lz4Compressor() override { LZ4F_freeCompressionContext(context_); }

  // Hands out what made_ still holds before making more, and ends only when the closing bytes are
  // out too. A frame header of 7 bytes with room for 4 goes out as 4 and then 3, with given_ at 4
  // in between. The header is made on the first call even without input, so empty data still gives
  // a whole frame.
  State Run(Input& input, Output& output, bool last) override {
    if (!ready_) return State::Failed;
    while (true) {
      size_t count = std::min(output.size(), made_.size() - given_);
      std::copy_n(made_.begin() + ptrdiff_t(given_), count, output.begin());
      given_ += count, output = output.subspan(count);
      if (given_ < made_.size()) return State::More;
      if (phase_ == Phase::Ended) return State::End;
      if (phase_ == Phase::Running && input.empty() && !last) return State::More;
      // LZ4 may keep a small piece to itself and make nothing; then made_ is empty and the loop
      // goes on.
      if (!Make(input)) return State::Failed;
    }
  }

private:
  enum class Phase { New, Running, Ended };
  static constexpr size_t Step = 64 * 1024;
  static constexpr LZ4F_preferences_t Preferences{
      .frameInfo{.contentChecksumFlag = LZ4F_contentChecksumEnabled}};

  // Puts one step of output into made_: the header, then up to 64 KiB of input at a time, then the
  // end mark with the checksum. The bound covers a full step plus what LZ4 still holds from
  // earlier ones, as LZ4F_compressUpdate refuses a target that could prove too small.
  bool Make(Input& input) {
    made_.resize(LZ4F_compressBound(Step, &Preferences) + LZ4F_HEADER_SIZE_MAX), given_ = 0;
    size_t size;
    if (phase_ == Phase::New) {
      size = LZ4F_compressBegin(context_, made_.data(), made_.size(), &Preferences);
      phase_ = Phase::Running;
    } else if (!input.empty()) {
      auto piece = input.first(std::min(input.size(), Step));
      size = LZ4F_compressUpdate(context_, made_.data(), made_.size(), piece.data(), piece.size(), nullptr);
      input = input.subspan(piece.size());
    } else {
      size = LZ4F_compressEnd(context_, made_.data(), made_.size(), nullptr);
      phase_ = Phase::Ended;
    }
    made_.resize(LZ4F_isError(size) ? 0 : size);
    return !LZ4F_isError(size);
  }

  LZ4F_cctx* context_ = nullptr;
  std::vector<uint8_t> made_;
  size_t given_ = 0;
  Phase phase_ = Phase::New;
  bool ready_;
};

class Lz4Decompressor : public Coder {
public:
  Lz4Decompressor() { ready_ = !LZ4F_isError(LZ4F_createDecompressionContext(&context_, LZ4F_VERSION)); }
  ~Lz4Decompressor() override { LZ4F_freeDecompressionContext(context_); }

  State Run(Input& input, Output& output, bool) override {
    if (!ready_) return State::Failed;
    size_t taken = input.size(), made = output.size();
    size_t result = LZ4F_decompress(context_, output.data(), &made, input.data(), &taken, nullptr);
    if (LZ4F_isError(result)) return State::Failed;
    input = input.subspan(taken), output = output.subspan(made);
    // A 0 means that the frame is complete; other values only hint at how much input to bring
    // next.
    return result == 0 ? State::End : State::More;
  }

private:
  LZ4F_dctx* context_ = nullptr;
  bool ready_;
};

class ZstdCompressor : public Coder {
public:
  ZstdCompressor() {
    if (context_) ZSTD_CCtx_setParameter(context_, ZSTD_c_checksumFlag, 1);
  }
  ~ZstdCompressor() override { ZSTD_freeCCtx(context_); }

  State Run(Input& input, Output& output, bool last) override {
    ZSTD_inBuffer from{input.data(), input.size(), 0};
    ZSTD_outBuffer to{output.data(), output.size(), 0};
    size_t result =
        context_ ? ZSTD_compressStream2(context_, &to, &from, last ? ZSTD_e_end : ZSTD_e_continue) : 0;
    if (!context_ || ZSTD_isError(result)) return State::Failed;
    input = input.subspan(from.pos), output = output.subspan(to.pos);
    // Only under ZSTD_e_end does 0 mean that the frame is written and flushed, so `last` has to be
    // asked too.
    return last && result == 0 ? State::End : State::More;
  }

private:
  ZSTD_CCtx* context_ = ZSTD_createCCtx();
};

class ZstdDecompressor : public Coder {
public:
  ZstdDecompressor() {
    // A frame whose window is larger than 2^24 bytes, 16 MiB, is refused instead of allocated.
    if (context_) ZSTD_DCtx_setParameter(context_, ZSTD_d_windowLogMax, MostWindowBits);
  }
  ~ZstdDecompressor() override { ZSTD_freeDCtx(context_); }

  State Run(Input& input, Output& output, bool) override {
    ZSTD_inBuffer from{input.data(), input.size(), 0};
    ZSTD_outBuffer to{output.data(), output.size(), 0};
    size_t result = context_ ? ZSTD_decompressStream(context_, &to, &from) : 0;
    if (!context_ || ZSTD_isError(result)) return State::Failed;
    input = input.subspan(from.pos), output = output.subspan(to.pos);
    return result == 0 ? State::End : State::More;
  }

private:
  ZSTD_DCtx* context_ = ZSTD_createDCtx();
};

}

std::unique_ptr<Coder> Coder::Compressor(COMPRESSION_FORMAT format) {
  switch (format) {
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_ZLIB: return std::make_unique<Zlib<deflate, deflateEnd>>();
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_LZMA: return std::make_unique<Lzma>(true);
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_BROTLI: return std::make_unique<BrotliCompressor>();
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_LZ4: return std::make_unique<Lz4Compressor>();
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_ZSTD: return std::make_unique<ZstdCompressor>();
  default: return nullptr;
  }
}

std::unique_ptr<Coder> Coder::Decompressor(COMPRESSION_FORMAT format) {
  switch (format) {
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_ZLIB: return std::make_unique<Zlib<inflate, inflateEnd>>();
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_LZMA: return std::make_unique<Lzma>(false);
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_BROTLI: return std::make_unique<BrotliDecompressor>();
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_LZ4: return std::make_unique<Lz4Decompressor>();
  case COMPRESSION_FORMAT::QLT_COMPRESSION_FORMAT_ZSTD: return std::make_unique<ZstdDecompressor>();
  default: return nullptr;
  }
}

namespace {

// Runs the coder to its end, with room for at most `most` bytes.
bool RunWhole(std::unique_ptr<Coder> coder, std::span<const uint8_t> input, uint64_t most,
              std::vector<uint8_t>& output) {
  if (!coder) return false;
  size_t used = 0;
  output.clear();
  while (true) {
    if (used == output.size()) {
      // An input of 1000 bytes starts with room for 5096, and when that is full it doubles to
      // 10192, unless `most` is less. At the cap the room stays empty, yet the coder is run again,
      // because it may have only a trailer left to read.
      output.resize(size_t(std::min<uint64_t>(most, std::max(output.size() * 2, input.size() + 4096))));
    }
    auto room = std::span(output).subspan(used);
    size_t before = input.size() + room.size();
    auto state = coder->Run(input, room, true);
    used = output.size() - room.size();
    if (state == Coder::State::End) return output.resize(used), input.empty();
    // Not a step forward: the data ends early, or there is more than there may be.
    if (state == Coder::State::Failed || input.size() + room.size() == before) return false;
  }
}

}

bool Compress(COMPRESSION_FORMAT format, std::span<const uint8_t> input, std::vector<uint8_t>& output) {
  return RunWhole(Coder::Compressor(format), input, SIZE_MAX, output);
}

bool Decompress(COMPRESSION_FORMAT format, std::span<const uint8_t> input, uint64_t length,
                std::vector<uint8_t>& output) {
  // `length` caps the room and is then compared, so data that is longer fails as well as data that
  // is shorter.
  return RunWhole(Coder::Decompressor(format), input, length, output) && output.size() == length;
}

namespace {

// The whole of one stream into the other, a piece at a time.
QLT_RESULT Pump(std::unique_ptr<Coder> coder, Stream* input, Stream* output) {
  if (!coder || !input || !output) return QLT_RESULT::FAILED;
  std::vector<uint8_t> read(64 * 1024), made(64 * 1024);
  std::span<const uint8_t> waiting;
  bool last = false;
  while (true) {
    // A short count from ReadFully means the end. Input of 100000 bytes comes as 65536 and 34464,
    // the second marked last. Input of exactly 65536 needs another read, which gives 0 and sets
    // `last` with nothing waiting.
    if (waiting.empty() && !last) {
      int64_t count = input->ReadFully(read.data(), int64_t(read.size()));
      if (count < 0) return QLT_RESULT::FAILED;
      waiting = std::span(read).first(size_t(count));
      last = size_t(count) < read.size();
    }
    std::span<uint8_t> room = made;
    size_t before = waiting.size();
    auto state = coder->Run(waiting, room, last);
    size_t count = made.size() - room.size();
    // Written before End is looked at, since the final call may also make bytes. When a later
    // piece fails, the earlier ones are already in the output.
    if (state == Coder::State::Failed || !output->WriteFully(made.data(), int64_t(count)))
      return QLT_RESULT::FAILED;
    if (state == Coder::State::End) {
      output->Flush();
      // What stands behind the end would be lost without a word.
      bool isAll = waiting.empty() && (last || input->Read(read.data(), 1) == 0);
      // A decoder can end before `last` is set, when the data fills the final piece exactly; then
      // one more read has to find the end.
      return isAll ? QLT_RESULT::OK : QLT_RESULT::FAILED;
    }
    // Nothing in and nothing out: the data ends early.
    if (last && count == 0 && waiting.size() == before) return QLT_RESULT::FAILED;
  }
}

}

QLT_RESULT QltDeflateSream(COMPRESSION_FORMAT format, Stream* input, Stream* output) {
  return Try(QLT_RESULT::FAILED, [&] { return Pump(Coder::Compressor(format), input, output); });
}
QLT_RESULT QltInflateSream(COMPRESSION_FORMAT format, Stream* input, Stream* output) {
  return Try(QLT_RESULT::FAILED, [&] { return Pump(Coder::Decompressor(format), input, output); });
}

}
