#pragma once

// One voice of the mixer, bound to one media at a time. While it is bound it holds one reference on the
// media, so that nobody disposes what can still be heard.
//
// The library says whether a play call returns at once or blocks until the sound has ended; a blocking one
// runs on a worker. The library calls the events below on threads of its own.

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>

#include "base/Task.h"
#include "core/Tools/Handlers.h"
#include "core/VoskAudio/Media.h"

namespace VoskAudio {

class VoskAudioContext;

using native::PlaybackFormat;
using native::PlaybackStatus;
using native::PlaybackStreamEvent;
using native::PlaybackStreamResponse;

// What a playback is for decides whose volume it follows.
enum class PlaybackPurpose : int32_t { Unknown, Music, Effect };

class Playback;

struct PlaybackStreamEventArgs {
  ::VoskAudio::Playback& Playback;
  PlaybackStreamResponse Response = PlaybackStreamResponse::STOP;
};

using PlaybackEventDelegaty = std::function<void(Playback&, native::PlaybackEvent)>;
using PlaybackStreamEventDelegaty = std::function<PlaybackStreamResponse(Playback&, PlaybackStreamEvent)>;
using PlaybackSampleNotifyDelegaty = std::function<void(Playback&, int64_t count)>;

class Playback : public QueltoSharp::PUIDEquatable, public std::enable_shared_from_this<Playback> {
  struct NativeMethods {
    STUB(PalybackPlay)
    STUB(PalybackPlayAsStream)
    STUB(PalybackStop)
    STUB(PalybackPause)
    STUB(PalybackContinue)
    STUB(PalybackGetStatus)
    STUB(PalybackSetGain)
    STUB(PalybackGetGain)
    STUB(PalybackSetMatrix1P)
    STUB(PalybackSetLoopCount)
    STUB(PalybackGetLoopCount)
    STUB(PalybackGetSamplesPlayed)
    STUB(PalybackGetTranslatedSamplesPlayed)
    STUB(PalybackSeek)
    STUB(PalybackThreadRequired)
    STUB(PalybackGetPlaybackFormat)
    STUB(PalybackEnableFrameCapture)
    STUB(PalybackGetLastCapturedFrame)
    STUB(PalybackGetLastCapturedFrameLength)
    STUB(PalybackSetAudioStream)
    STUB(PalybackUnbindAudioStream)
    STUB(PalybackSetEventDelegaty)
    STUB(PalybackSetStreamEventDelegaty)
    STUB(PalybackSetSampleNotifyDelegaty)
  };
  // What the entry answers, and a default without a native playback.
  template <class Entry, class... Args> auto Ask(Entry& entry, Args... args) const {
    using Answer = decltype(entry(Handle(), args...));
    return obzekt_ ? entry(Handle(), args...) : Answer();
  }

public:
  // Only the context makes them.
  static std::shared_ptr<Playback> Create(native::Playback* handle,
                                          std::shared_ptr<VoskAudioContext> context);
  ~Playback() override { Dispose(); }

  // What is paused goes on; what is already playing on a worker stays as it is.
  void Play();
  // Always on a worker.
  void PlayAsStream();
  void Stop();
  void Pause() { Ask(NativeMethods::PalybackPause); }
  void Continue() { Ask(NativeMethods::PalybackContinue); }
  // INACTIVE once it is disposed, like every answer is zero then.
  PlaybackStatus Status() const { return Ask(NativeMethods::PalybackGetStatus); }

  // Heard is the product of volume and factor.
  float Volume() const { return virtualVolume_; }
  void SetVolume(float value) { virtualVolume_ = value, ApplyVolume(); }
  float VolumeFactor() const { return volumeFactor_; }
  void SetVolumeFactor(float value) { volumeFactor_ = value, ApplyVolume(); }
  void ApplyVolume() { SetPhysicalVolume(virtualVolume_ * volumeFactor_); }
  float PhysicalVolume() const { return Ask(NativeMethods::PalybackGetGain); }
  void SetPhysicalVolume(float value) { Ask(NativeMethods::PalybackSetGain, value); }
  // From −1, all on the left, to 1.
  float Matrix() const { return matrix_; }
  void SetMatrix(float value) { Ask(NativeMethods::PalybackSetMatrix1P, matrix_ = value); }
  // 0 plays once, −1 without end.
  int32_t Loop() const { return Ask(NativeMethods::PalybackGetLoopCount); }
  void SetLoop(int32_t count) { Ask(NativeMethods::PalybackSetLoopCount, count); }
  void Seek(int64_t position) { Ask(NativeMethods::PalybackSeek, position); }
  int64_t SamplesPlayed() const { return Ask(NativeMethods::PalybackGetSamplesPlayed); }
  // The same as a place in the media.
  int64_t SamplesPlayedTranslated() const { return Ask(NativeMethods::PalybackGetTranslatedSamplesPlayed); }
  // All zero until the library knows it.
  PlaybackFormat GetFormat();

  // Both answer -1 without a native playback. The first leaves the assigned media alone.
  int32_t SetAudioStream(const Media& media);
  int32_t UnbindAudioStream();
  // Null for none.
  void AssignStream(std::shared_ptr<Media> media);
  std::shared_ptr<Media> AssignedStream() const;

  void EnableFrameCapture(bool flag) { Ask(NativeMethods::PalybackEnableFrameCapture, flag); }
  const void* GetLastCapturedFrame() const { return Ask(NativeMethods::PalybackGetLastCapturedFrame); }
  int32_t GetLastCapturedFrameLength() const {
    return Ask(NativeMethods::PalybackGetLastCapturedFrameLength);
  }

  // Event lists begin to be served with their first handler.
  uint64_t AddPlaybackEvent(PlaybackEventDelegaty handler);
  void RemovePlaybackEvent(uint64_t token) { events_.Remove(token); }
  // A handler decides what comes after the end of the media; without one the playback stops.
  uint64_t AddStreamEvent(std::function<void(Playback&, PlaybackStreamEventArgs&)> handler);
  void RemoveStreamEvent(uint64_t token) { streamEvents_.Remove(token); }
  uint64_t AddSampleNotify(PlaybackSampleNotifyDelegaty handler);
  void RemoveSampleNotify(uint64_t token);

  // Once a blocking play call has returned, without waiting for it here.
  void StopAndDisposeAsync(std::function<void()> handler = nullptr);
  // Waits for it.
  void Dispose();

  native::Playback* Handle() const { return static_cast<native::Playback*>(obzekt_); }

  PlaybackPurpose Purpose = PlaybackPurpose::Unknown;
  std::string Tag;

private:
  Playback() = default;
  // Whether a blocking play call is running, so that there is nothing to start.
  bool IsPlayingAlready();
  void PlayOnWorker(int32_t (*play)(native::Playback*));

  static void OnEvent(native::PlaybackEvent event, native::Playback*, void* client);
  static PlaybackStreamResponse OnStreamEvent(PlaybackStreamEvent event, native::Playback*, void* client);
  static void OnSamples(native::Playback*, void* client, int64_t count);

  void* thisHandle_ = nullptr;
  std::shared_ptr<VoskAudioContext> audioContext_;
  float virtualVolume_ = 1, volumeFactor_ = 1, matrix_ = 0;
  PlaybackFormat playbackFormat_;

  // Play calls on workers are numbered: one that was stopped before it began never begins.
  std::atomic<uint64_t> lastCall_ = 0, stoppedCall_ = 0, endedCall_ = 0;
  base::Task<> playerTask_;

  ツール::Handlers<void(Playback&, native::PlaybackEvent)> events_;
  ツール::Handlers<void(Playback&, PlaybackStreamEventArgs&)> streamEvents_;
  ツール::Handlers<void(Playback&, int64_t)> sampleNotify_;

  mutable std::mutex mutex_;
  std::shared_ptr<Media> assignedStream_;
  std::atomic<bool> isDisposed_ = false;
};

}
