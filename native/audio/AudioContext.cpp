// The context ties mixer, output and feeding thread together, and the entries of the playbacks.

#include <condition_variable>
#include <thread>

#include "native/Try.h"
#include "native/audio/Mixer.h"
#include "native/audio/Output.h"

namespace native {

// The output pulls finished samples through a callback into mixer_, while a thread of its own
// calls Feed about every 20 ms. Both reach the context through a captured this, so it must neither
// move nor go before they have stopped.
class AudioContext {
public:
  AudioContext() {
    output_ = Output::Open([this](float* stereo, int count) { mixer_.Mix(stereo, count); });
    // Started last, when the lock, the condition and the flag that KeepFeeding uses are already
    // constructed.
    feeder_ = std::thread([this] { KeepFeeding(); });
  }
  ~AudioContext() {
    // The callback uses mixer_, so the output goes while everything behind it still stands.
    output_.reset();
    {
      // Setting the flag under the lock keeps the feeder from missing it between its check and its
      // sleep. Feed runs with this lock held, so a round under way is finished first.
      std::lock_guard hold(lock_);
      isOver_ = true;
    }
    over_.notify_one();
    // Destroying a thread that is still joinable would end the process.
    feeder_.join();
  }

  // The caller owns the result and gives it back through Destroy. The mixer sees the playback only
  // after its media was accepted; on a refusal by either, the unique_ptr frees it.
  Playback* Create(std::shared_ptr<Media> media) {
    auto playback = std::make_unique<Playback>(nullptr);
    if (!playback->SetMedia(std::move(media)) || !mixer_.Add(*playback)) return nullptr;
    return playback.release();
  }
  // The mixer has to let go of the playback before its memory is freed.
  void Destroy(Playback* playback) {
    mixer_.Remove(*playback);
    delete playback;
  }
  void SetPaused(bool paused) { output_->SetPaused(paused); }
  void ResetDevice() {
    // The old output is closed before the next one opens. The mixer stays as it is, and with it
    // the playbacks added to it.
    output_.reset();
    output_ = Output::Open([this](float* stereo, int count) { mixer_.Mix(stereo, count); });
  }

private:
  // A ring of blocks holds 190 ms; this leaves room for a slow read.
  static constexpr auto Pause = std::chrono::milliseconds(20);

  // A timeout yields false and leads to a round of feeding; a set flag yields true and ends the
  // loop, also when it wakes the wait early.
  void KeepFeeding() {
    std::unique_lock hold(lock_);
    while (!over_.wait_for(hold, Pause, [this] { return isOver_; })) mixer_.Feed();
  }

  // Declared before output_ and thus destroyed after it, even when the constructor throws on
  // starting the thread and the destructor never runs.
  Mixer mixer_;
  std::unique_ptr<Output> output_;
  std::mutex lock_;
  std::condition_variable over_;
  bool isOver_ = false;
  std::thread feeder_;
};

AudioContext* VoskAudioInitialize() {
  return Try<AudioContext*>(nullptr, [] { return new AudioContext; });
}
// Takes the address of the handle to clear it, so a second call with the same variable deletes
// null, which does nothing.
void VoskAudioTerminate(AudioContext** context) {
  if (!context) return;
  delete *context;
  *context = nullptr;
}
AudioFormat VoskAudioGetAudioFormat(AudioContext* context) {
  return context ? AudioFormat::FLOAT : AudioFormat::UNKNOWN;
}
void VoskAudioSuspend(AudioContext* context) { context->SetPaused(true); }
void VoskAudioResume(AudioContext* context) { context->SetPaused(false); }
void VoskAudioResetDevice(AudioContext* context) {
  Try(false, [&] { return context->ResetDevice(), true; });
}

Playback* VoskAudioCreatePlayback(AudioContext* context, Media* media) {
  // The lookup turns a raw handle into a shared owner, or into null for a handle that isn't kept.
  auto found = Media::Find(media);
  if (!context || !found) return nullptr;
  return Try<Playback*>(nullptr, [&] { return context->Create(found); });
}
// Any media can follow, so the format need not be known yet.
Playback* VoskAudioCreateEmptyPlayback(AudioContext* context, int32_t, int32_t sampleRate, int32_t) {
  // Only the mixer's own rate is accepted; the two unnamed numbers are ignored.
  if (!context || sampleRate != Mixer::Rate) return nullptr;
  return Try<Playback*>(nullptr, [&] { return context->Create(nullptr); });
}
// Swaps the media of an existing playback, which keeps its place in the mixer. 0 means success, -1
// failure.
int32_t VoskAudioRecyclePlayback(AudioContext* context, Playback* playback, Media* media) {
  auto found = Media::Find(media);
  return context && playback && found && playback->SetMedia(found) ? 0 : -1;
}
void* DestroyPlayback(AudioContext* context, Playback* playback) {
  // Some outlive the context; then nobody mixes them any more.
  context&& playback ? context->Destroy(playback) : delete playback;
  return nullptr;
}

int32_t PalybackPlay(Playback* playback) {
  return Try(-1, [&] { return playback->Play(), 0; });
}
int32_t PalybackPlayAsStream(Playback* playback) {
  // Blocks the calling thread until WaitForEnd returns, unlike PalybackPlay.
  return Try(-1, [&] { return playback->Play(), playback->WaitForEnd(), 0; });
}
int32_t PalybackStop(Playback* playback) { return playback->Stop(), 0; }
int32_t PalybackPause(Playback* playback) { return playback->Pause(), 0; }
int32_t PalybackContinue(Playback* playback) { return playback->Continue(), 0; }
int32_t PalybackSeek(Playback* playback, int64_t frame) { return playback->Seek(frame), 0; }
PlaybackStatus PalybackGetStatus(Playback* playback) { return playback->Status(); }
// Both bounds are exclusive: 1.5 is kept, while 100, -1 and NaN, which fails each comparison,
// become 0.
void PalybackSetGain(Playback* playback, float gain) { playback->Gain = gain > 0 && gain < 100 ? gain : 0; }
float PalybackGetGain(Playback* playback) { return playback->Gain; }
void PalybackSetMatrix1P(Playback* playback, float balance) { playback->Balance = balance; }
void PalybackSetLoopCount(Playback* playback, int32_t count) { playback->LoopCount = count; }
int32_t PalybackGetLoopCount(Playback* playback) { return playback->LoopCount; }
int64_t PalybackGetSamplesPlayed(Playback* playback) { return playback->SamplesPlayed(); }
int64_t PalybackGetTranslatedSamplesPlayed(Playback* playback) { return playback->Place(); }
// Playing returns at once.
bool PalybackThreadRequired(Playback*) { return false; }
void PalybackGetPlaybackFormat(Playback* playback, const PlaybackFormat** format) {
  *format = playback->Format();
}
void PalybackEnableFrameCapture(Playback* playback, bool enable) { playback->Capture(enable); }
const void* PalybackGetLastCapturedFrame(Playback* playback) { return playback->Captured(); }
int32_t PalybackGetLastCapturedFrameLength(Playback* playback) { return playback->CapturedLength(); }
int32_t PalybackSetAudioStream(Playback* playback, Media* media) {
  auto found = Media::Find(media);
  return found && playback->SetMedia(found) ? 0 : -1;
}
// A null media takes the same way as in an empty playback.
int32_t PalybackUnbindAudioStream(Playback* playback) { return playback->SetMedia(nullptr) ? 0 : -1; }
void PalybackSetEventDelegaty(Playback* playback, PlaybackEventDelegaty callback, void* client) {
  playback->SetEventReceiver(callback, client);
}
void PalybackSetStreamEventDelegaty(Playback* playback, PlaybackStreamEventDelegaty callback, void* client) {
  playback->SetStreamEventReceiver(callback, client);
}
void PalybackSetSampleNotifyDelegaty(Playback* playback, PlaybackSampleNotifyDelegaty callback,
                                     void* client) {
  playback->SetSampleReceiver(callback, client);
}

}
