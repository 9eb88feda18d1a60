#pragma once

// Sound files as samples. Each kind of file has a decoder behind this one class; whoever opens a file by its
// content gets the right one, or null for what is no sound, is broken or asks for too much.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "native/api/Audio.h"
#include "native/streams/Stream.h"

namespace native {

class Decoder {
public:
  virtual ~Decoder() = default;

  // Interleaved frames; fewer than asked for only where the file ends or breaks.
  virtual int64_t Read(float* frames, int64_t count) = 0;
  virtual bool Seek(int64_t frame) = 0;

  PlaybackFormat Format;
  // 0 when the file doesn't say.
  int64_t Length = 0;
  // "KEY=value", of Ogg Vorbis files.
  std::vector<std::string> Comments;
  // Of WAV files; null without the chunk.
  std::unique_ptr<SMPL_CHUNK> Sampler;
  std::vector<SMPL_LOOP> Loops;

  // More of either is taken for damage.
  static constexpr int32_t MostChannels = 8, MostSampleRate = 384'000;
  bool IsSound() const {
    return Format.Channels > 0 && Format.Channels <= MostChannels && Format.SampleRate > 0 &&
           Format.SampleRate <= MostSampleRate && Length >= 0;
  }
};

using OpenDecoder = std::unique_ptr<Decoder> (*)(Stream&);

std::unique_ptr<Decoder> OpenVorbis(Stream& stream);
std::unique_ptr<Decoder> OpenOpus(Stream& stream);
std::unique_ptr<Decoder> OpenFlac(Stream& stream);
std::unique_ptr<Decoder> OpenWav(Stream& stream);
// Whatever it is.
std::unique_ptr<Decoder> OpenAny(Stream& stream);

}
