#include <algorithm>

#include <opusfile.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include "native/audio/Decoder.h"

namespace native {

namespace {

SEEK_ORIGIN Origin(int whence) {
  return whence == SEEK_SET   ? SEEK_ORIGIN::BEGIN
         : whence == SEEK_CUR ? SEEK_ORIGIN::CURRENT
                              : SEEK_ORIGIN::END;
}

// A damaged file may report hole after hole; so many in a row end it.
constexpr int MostHoles = 64;

class VorbisDecoder : public Decoder {
public:
  explicit VorbisDecoder(Stream& stream) {
    ov_callbacks calls{[](void* buffer, size_t size, size_t count, void* source) {
                         auto read = static_cast<Stream*>(source)->ReadFully(static_cast<uint8_t*>(buffer),
                                                                             int64_t(size * count));
                         return size && read > 0 ? size_t(read) / size : 0;
                       },
                       [](void* source, ogg_int64_t offset, int whence) {
                         return static_cast<Stream*>(source)->Seek(offset, Origin(whence)) < 0 ? -1 : 0;
                       },
                       nullptr, [](void* source) { return long(static_cast<Stream*>(source)->Position()); }};
    isOpen_ = ov_open_callbacks(&stream, &file_, nullptr, 0, calls) == 0;
    if (!isOpen_) return;
    auto* info = ov_info(&file_, -1);
    Format = {info->channels, int32_t(info->rate), 32};
    Length = std::max<int64_t>(ov_pcm_total(&file_, -1), 0);
    auto* comment = ov_comment(&file_, -1);
    for (int i = 0; comment && i < comment->comments; ++i) {
      Comments.emplace_back(comment->user_comments[i], size_t(comment->comment_lengths[i]));
    }
  }
  ~VorbisDecoder() override {
    if (isOpen_) ov_clear(&file_);
  }

  int64_t Read(float* frames, int64_t count) override {
    int64_t done = 0;
    for (int holes = 0; done < count && holes < MostHoles;) {
      float** channels = nullptr;
      long read = ov_read_float(&file_, &channels, int(std::min<int64_t>(count - done, 4096)), nullptr);
      if (read == 0) break;
      if (read < 0) {
        ++holes;
        continue;
      }
      // A link of another shape ends the sound.
      if (ov_info(&file_, -1)->channels != Format.Channels) break;
      for (long i = 0; i < read; ++i) {
        for (int channel = 0; channel < Format.Channels; ++channel) *frames++ = channels[channel][i];
      }
      done += read;
    }
    return done;
  }
  bool Seek(int64_t frame) override { return ov_pcm_seek(&file_, frame) == 0; }

private:
  OggVorbis_File file_{};
  bool isOpen_ = false;
};

class OpusDecoder : public Decoder {
public:
  explicit OpusDecoder(Stream& stream) {
    OpusFileCallbacks calls{
        [](void* source, unsigned char* buffer, int count) {
          return int(std::max<int64_t>(static_cast<Stream*>(source)->ReadFully(buffer, count), -1));
        },
        [](void* source, opus_int64 offset, int whence) {
          return static_cast<Stream*>(source)->Seek(offset, Origin(whence)) < 0 ? -1 : 0;
        },
        [](void* source) { return opus_int64(static_cast<Stream*>(source)->Position()); }, nullptr};
    file_ = op_open_callbacks(&stream, &calls, nullptr, 0, nullptr);
    if (!file_) return;
    // Opus always decodes to this rate.
    Format = {op_channel_count(file_, -1), 48'000, 32};
    Length = std::max<int64_t>(op_pcm_total(file_, -1), 0);
  }
  ~OpusDecoder() override {
    if (file_) op_free(file_);
  }

  int64_t Read(float* frames, int64_t count) override {
    int64_t done = 0;
    for (int holes = 0; done < count && holes < MostHoles;) {
      auto room = std::min<int64_t>((count - done) * Format.Channels, 1 << 16);
      int read = op_read_float(file_, frames + done * Format.Channels, int(room), nullptr);
      if (read == 0) break;
      if (read < 0) {
        ++holes;
        continue;
      }
      if (op_channel_count(file_, -1) != Format.Channels) break;
      done += read;
    }
    return done;
  }
  bool Seek(int64_t frame) override { return op_pcm_seek(file_, frame) == 0; }

private:
  OggOpusFile* file_ = nullptr;
};

template <class T> std::unique_ptr<Decoder> Open(Stream& stream) {
  auto decoder = std::make_unique<T>(stream);
  return decoder->IsSound() ? std::move(decoder) : nullptr;
}

}

std::unique_ptr<Decoder> OpenVorbis(Stream& stream) { return Open<VorbisDecoder>(stream); }
std::unique_ptr<Decoder> OpenOpus(Stream& stream) { return Open<OpusDecoder>(stream); }

}
