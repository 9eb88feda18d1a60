#pragma once

// Media that are decoded from a stream: a file that was downloaded, or a record of an archive. The first kind
// is decoded whole when it is opened, the "disk streaming" kind while it plays.
//
// Each is made empty and then opened once; a file that can't be opened throws AudioStreamException. The
// stream goes with the media, also after a failure.

#include "base/Stream.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "core/VoskAudio/Media.h"

namespace VoskAudio {

using Source = std::shared_ptr<base::Stream>;

// The three highest bits name the decoder of a media, the others its format.
enum class AudioCodec : uint32_t {
  System = 1u << 31,
  Internal = 1u << 30,
  Platform = 1u << 29,
  Vorbis = Internal + 2,
  WAV = Internal + 4,
  Flac = Internal + 8
};
// How far a media has been read.
enum class AudioStreamStatus : uint32_t {
  Invalid = 0,
  Open = 1,
  Closed = 2,
  Unloaded = 4,
  Continue = 1u << 14,
  StreamEnd = 1u << 15,
  DataAvalible = 1u << 23,
  DataEnd = 1u << 24,
  Error = 1u << 31
};

// What the three kinds below share: the stream behind the media.
class OpenedMedia : public Media {
public:
  ~OpenedMedia() override { OpenedMedia::Dispose(); }
  void Dispose() override;

protected:
  // A native stream is handed over as it is, unless `wraps` says otherwise; any other one gets an adapter.
  template <class Entry> void Open(Entry&& entry, Source stream, const char* failure, bool wraps = false) {
    auto* handle = Take(std::move(stream), wraps);
    obzekt_ = entry(handle);
    if (!obzekt_) throw AudioStreamException(failure);
    RetrievePUID();
  }

private:
  native::Stream* Take(Source stream, bool wraps);

  std::unique_ptr<QueltoSharp::HyperQueltoStream> input_;
  Source violent_;
};

class AudioStream : public OpenedMedia {
public:
  // By whichever codec the library finds in it.
  void Create(Source stream, ::VoskAudio::AudioFormat format = ::VoskAudio::AudioFormat::INT);
  void CreateDiskStraming(Source stream, ::VoskAudio::AudioFormat format = ::VoskAudio::AudioFormat::INT);

  void CreateSystemCodec(Source stream, ::VoskAudio::AudioFormat format);
  void CreateSystemCodecDiskStraming(Source stream, ::VoskAudio::AudioFormat format);
  void CreateOv(Source stream, ::VoskAudio::AudioFormat format);
  void CreateOvDiskStraming(Source stream, ::VoskAudio::AudioFormat format);
  void CreateFlac(Source stream, ::VoskAudio::AudioFormat format);
  void CreateFlacDiskStraming(Source stream, ::VoskAudio::AudioFormat format);
  void CreateOpus(Source stream, ::VoskAudio::AudioFormat format);
  void CreateOpusDiskStraming(Source stream, ::VoskAudio::AudioFormat format);
  void CreateWav(Source stream, ::VoskAudio::AudioFormat format);
  void CreateWavDiskStraming(Source stream, ::VoskAudio::AudioFormat format);

private:
  struct NativeMethods {
    STUB(VoskAudioStreamCreateAuto)
    STUB(VoskAudioStreamCreateAutoFS)
    STUB(VoskAudioStreamCreate)
    STUB(VoskAudioStreamCreateFS)
    STUB(VoskAudioStreamCreateOv)
    STUB(VoskAudioStreamCreateOvFS)
    STUB(VoskAudioStreamCreateFlac)
    STUB(VoskAudioStreamCreateFlacFS)
    STUB(VoskAudioStreamCreateOpus)
    STUB(VoskAudioStreamCreateOpusFS)
    STUB(VoskAudioStreamCreateWav)
    STUB(VoskAudioStreamCreateWavFS)
  };
};

}
