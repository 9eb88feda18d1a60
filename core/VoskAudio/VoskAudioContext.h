#pragma once

#include <memory>
#include <mutex>

#include "core/VoskAudio/Media.h"

namespace VoskAudio {

class Playback;

// The native library's mixer and output, one for the whole program. It makes the playbacks; without it none
// can be had, and the game goes on in silence.
class VoskAudioContext : public std::enable_shared_from_this<VoskAudioContext> {
public:
  static constexpr const char* VoskAudioW64_DLL = QueltoSharp::Symbol::libquelto_so;

  ~VoskAudioContext() { Dispose(); }

  // Does nothing the second time. Throws std::runtime_error when there is no sound to be had.
  void Initialize();
  // Playbacks and media stay: their owners have disposed them before.
  void Terminate();
  void Dispose() { Terminate(); }

  ::VoskAudio::AudioFormat AudioFormat() const;
  void Suspend();
  void Resume();
  void ResetDevice();

  // Null for a media that can't be mixed, and without a context.
  std::shared_ptr<Playback> CreatePlayback(const std::shared_ptr<Media>& media);
  std::shared_ptr<Playback> CreatePlayback(int32_t channel, int32_t sampleRate, int32_t bitsPerSample);
  // Binds a playback to another media; one that can't be bound has none afterwards.
  bool RecyclePlayback(Playback& playback, const std::shared_ptr<Media>& media);
  void DestroyPlayback(Playback& playback);

private:
  struct NativeMethods {
    STUB(VoskAudioInitialize)
    STUB(VoskAudioTerminate)
    STUB(VoskAudioGetAudioFormat)
    STUB(VoskAudioSuspend)
    STUB(VoskAudioResume)
    STUB(VoskAudioResetDevice)
    STUB(VoskAudioCreatePlayback)
    STUB(VoskAudioCreateEmptyPlayback)
    STUB(VoskAudioRecyclePlayback)
    STUB(DestroyPlayback)
  };

  // Playbacks are destroyed on workers.
  std::mutex mutex_;
  native::AudioContext* audioContext_ = nullptr;
};

}
