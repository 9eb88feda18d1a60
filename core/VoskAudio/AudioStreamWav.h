/*
 * Opens a WAV stream, either buffered or read while it plays, and hands out the loops of its
 * sampler chunk. Both Create methods differ only in the source type that they pass to the private
 * Open.
 */
#pragma once

#include "base/Text.h"
#include "core/VoskAudio/AudioStream.h"

namespace VoskAudio {

using native::SMPL_CHUNK;
using native::SMPL_LOOP;

// A WAV file with the loops that a sampler would play.
class AudioStreamWav : public OpenedMedia {
public:
  void Create(Source stream, ::VoskAudio::AudioFormat format) {
    Open(std::move(stream), AudioStreamSourceType::Bufferd, format);
  }
  void CreateDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
    Open(std::move(stream), AudioStreamSourceType::Stream, format);
  }

  // Absent when the file has no sampler chunk.
  base::List<SMPL_LOOP> GetLoops() const {
    auto* chunk = NativeMethods::VoskAudioStreamWavGetSMPL(Handle());
    if (!chunk) return nullptr;
    // A chunk without loops gives an empty list, not an absent one. The records are copied out of
    // the library's chunk just as they stand, unchecked.
    auto loops = base::List<SMPL_LOOP>::Empty();
    for (int32_t i = 0; i < chunk->NumSampleLoops; ++i) loops.push_back(chunk->Loops[i]);
    return loops;
  }

private:
  struct NativeMethods {
    STUB(VoskAudioStreamWavOpenEx)
    STUB(VoskAudioStreamWavGetSMPL)
  };

  void Open(Source stream, AudioStreamSourceType type, ::VoskAudio::AudioFormat format) {
    // The qualified name is needed, since this class's own Open hides the inherited one. `wraps`
    // keeps its default, so a native stream is passed on without an adapter.
    OpenedMedia::Open(
        [&](native::Stream* source) { return NativeMethods::VoskAudioStreamWavOpenEx(source, type, format); },
        std::move(stream), "VoskAudioStreamWavOpenEx 失敗");
  }
};

}
