#pragma once

#include <optional>

#include "base/Dictionary.h"
#include "base/Text.h"
#include "core/VoskAudio/AudioStream.h"

namespace VoskAudio {

// An Ogg Vorbis file with its comments. Music says there where it begins again: LOOPSTART and LOOPLENGTH, in
// sample frames.
class AudioStreamVorbis : public OpenedMedia {
public:
  struct Comment {
    std::string Key;
    base::Text Value;
  };
  struct Loop {
    int64_t Start, End;
  };

  void Create(Source stream, ::VoskAudio::AudioFormat format) {
    Open(std::move(stream), AudioStreamSourceType::Bufferd, format);
  }
  void CreateDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
    Open(std::move(stream), AudioStreamSourceType::Stream, format);
  }

  // None unless the file tells a loop that can be played.
  const std::optional<Loop>& LoopInfo() const { return loopInfo_; }
  // The first of each key.
  const base::Dictionary<std::string, Comment>& Comments() const { return comments_; }

private:
  struct NativeMethods {
    STUB(VoskAudioStreamVorbisOpenEx)
    STUB(VoskAudioStreamVorbisGetComment)
    STUB(VoskAudioStreamVorbisGetCommentCount)
  };

  void Open(Source stream, AudioStreamSourceType type, ::VoskAudio::AudioFormat format);
  void ReadComments();

  std::optional<Loop> loopInfo_;
  base::Dictionary<std::string, Comment> comments_;
};

}
