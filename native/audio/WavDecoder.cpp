/*
 * Decodes RIFF/WAVE sound into interleaved floats and also holds the chooser that tries the known
 * formats in turn. Opening walks through the chunks once and notes the sample format, the loops
 * and where the sound data lies; after that, Read() and Seek() work on the data alone. Both keep
 * `position_`, counted in frames, in step with the place of the stream, which the decoder shares
 * with its caller and does not own. A stream without a usable format or data ends up with an empty
 * Format.
 */
#include <algorithm>
#include <bit>
#include <cstring>

#include "native/audio/Decoder.h"

namespace native {

namespace {

static_assert(std::endian::native == std::endian::little, "WAV files are read as they lie");

// Numbers in a chunk need not lie at an address that suits their type, so they are copied out
// instead of being read through a cast pointer.
template <class T> T Number(const uint8_t* bytes) {
  T value;
  std::memcpy(&value, bytes, sizeof value);
  return value;
}

class WavDecoder : public Decoder {
public:
  explicit WavDecoder(Stream& stream) : stream_(stream) {
    uint8_t head[12];
    if (stream.ReadFully(head, 12) != 12 || std::memcmp(head, "RIFF", 4) || std::memcmp(head + 8, "WAVE", 4))
      return;
    for (uint8_t chunk[8]; stream.ReadFully(chunk, 8) == 8;) {
      // The length is unsigned and has 32 bits; held in 64, the sums below cannot overflow.
      int64_t from = stream.Position(), size = Number<uint32_t>(chunk + 4);
      if (!std::memcmp(chunk, "fmt ", 4)) {
        ReadFormat(size);
      } else if (!std::memcmp(chunk, "smpl", 4)) {
        ReadSampler(size);
      } else if (!std::memcmp(chunk, "data", 4)) {
        begin_ = from;
        // Programs that stop in the middle leave a length that is too large.
        bytes_ = std::clamp<int64_t>(stream.Length() - from, 0, size);
      }
      // Chunks begin at even places, so a length of 5 skips 6 bytes. Counting from `from` makes it
      // irrelevant how much of the chunk was read above.
      if (stream.Seek(from + size + size % 2, SEEK_ORIGIN::BEGIN) < 0) break;
    }
    // The two chunks may come in either order, so whether both were found can be told only after
    // the loop.
    if (!width_ || !begin_) {
      Format = {};
      return;
    }
    // Bytes that do not fill a frame are left out: 1003 bytes of 16-bit stereo are 250 frames.
    Length = bytes_ / Step();
    Seek(0);
  }

  int64_t Read(float* frames, int64_t count) override {
    int64_t done = 0;
    // Other chunks may follow the data and must not be played as sound.
    count = std::min(count, Length - position_);
    while (done < count) {
      // Whole frames only: 24-bit stereo takes 6 bytes a frame, so 1365 frames go into the buffer
      // and 2 bytes stay free.
      int64_t step = std::min<int64_t>(count - done, int64_t(sizeof buffer_) / Step());
      int64_t read = stream_.ReadFully(buffer_, step * Step()) / Step();
      if (read <= 0) break;
      for (int64_t i = 0; i < read * Format.Channels; ++i) *frames++ = Sample(buffer_ + i * width_);
      done += read, position_ += read;
    }
    return done;
  }
  bool Seek(int64_t frame) override {
    // The very end is a valid place; Read() then gives 0 frames.
    if (frame < 0 || frame > Length) return false;
    position_ = frame;
    return stream_.Seek(begin_ + frame * Step(), SEEK_ORIGIN::BEGIN) >= 0;
  }

private:
  int64_t Step() const { return int64_t(width_) * Format.Channels; }

  void ReadFormat(int64_t size) {
    constexpr uint16_t Pcm = 1, Float = 3, Extended = 0xFFFE;
    uint8_t format[40] = {};
    auto read = stream_.ReadFully(format, std::min<int64_t>(size, sizeof format));
    // The plain form has 16 bytes, the last two being the bits per sample. Anything shorter leaves
    // `width_` as it was.
    if (read < 16) return;
    auto kind = Number<uint16_t>(format), bits = Number<uint16_t>(format + 14);
    // The extended form keeps the kind at the head of an identity.
    if (kind == Extended && read >= 26) kind = Number<uint16_t>(format + 24);
    isFloat_ = kind == Float;
    bool isKnown =
        isFloat_ ? bits == 32 : kind == Pcm && (bits == 8 || bits == 16 || bits == 24 || bits == 32);
    auto channels = Number<uint16_t>(format + 2);
    if (!isKnown || !channels || channels > MostChannels) return;
    width_ = bits / 8;
    // The rate is unsigned in the file, and the bound lets it fit into an int32_t.
    Format = {channels, int32_t(std::min<uint32_t>(Number<uint32_t>(format + 4), 1u << 30)), bits};
  }

  void ReadSampler(int64_t size) {
    constexpr int64_t Head = 36;
    uint8_t head[Head];
    // The first sampler chunk counts, later ones are passed over.
    if (size < Head || Sampler || stream_.ReadFully(head, Head) != Head) return;
    Sampler = std::make_unique<SMPL_CHUNK>();
    std::memcpy(Sampler.get(), head, Head);
    // As many loops as the chunk and the file really hold.
    auto most = std::min(size - Head, stream_.Length() - stream_.Position()) / int64_t(sizeof(SMPL_LOOP));
    // The number of loops comes from the file, so it is held against the bytes that are there
    // before memory is taken for it.
    Loops.resize(size_t(std::clamp<int64_t>(Sampler->NumSampleLoops, 0, std::max<int64_t>(most, 0))));
    auto wanted = int64_t(Loops.size() * sizeof(SMPL_LOOP));
    auto read = stream_.ReadFully(reinterpret_cast<uint8_t*>(Loops.data()), wanted);
    Loops.resize(size_t(std::max<int64_t>(read, 0)) / sizeof(SMPL_LOOP));
    Sampler->NumSampleLoops = int32_t(Loops.size());
    // Set after the last resize, since `Loops` owns what this points to.
    Sampler->Loops = Loops.data();
  }

  float Sample(const uint8_t* bytes) const {
    if (isFloat_) return Number<float>(bytes);
    switch (width_) {
    // Samples of 8 bits are unsigned with silence at 128, so 0 becomes −1 and 255 becomes 127/128.
    case 1: return float(int(*bytes) - 128) / 128;
    case 2: return float(Number<int16_t>(bytes)) / 32'768;
    case 3:
      // The three bytes go to the top of the 32 bits so that their sign lands on the sign bit: 00
      // 00 80 becomes −1.
      return float(int32_t(uint32_t(bytes[0]) << 8 | uint32_t(bytes[1]) << 16 | uint32_t(bytes[2]) << 24)) /
             2'147'483'648.0f;
    default: return float(Number<int32_t>(bytes)) / 2'147'483'648.0f;
    }
  }

  Stream& stream_;
  int width_ = 0;
  bool isFloat_ = false;
  int64_t begin_ = 0, bytes_ = 0, position_ = 0;
  uint8_t buffer_[8192];
};

}

std::unique_ptr<Decoder> OpenWav(Stream& stream) {
  auto decoder = std::make_unique<WavDecoder>(stream);
  return decoder->IsSound() ? std::move(decoder) : nullptr;
}

std::unique_ptr<Decoder> OpenAny(Stream& stream) {
  auto begin = stream.Position();
  for (auto open : {OpenVorbis, OpenOpus, OpenFlac, OpenWav}) {
    // The attempt before has moved the stream, so each format starts again from the same place.
    if (stream.Seek(begin, SEEK_ORIGIN::BEGIN) < 0) return nullptr;
    if (auto decoder = open(stream)) return decoder;
  }
  return nullptr;
}

}
