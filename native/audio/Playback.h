#pragma once

// One voice of the mixer. Two threads share it without ever waiting for each other: the feeding thread reads
// the media ahead into a ring of blocks, the mixing thread takes them out. Whoever changes what is played
// (seek, stop, another media) raises the generation, and the mixing thread drops what was read before.

#include <array>
#include <atomic>
#include <memory>
#include <mutex>

#include "native/Object.h"
#include "native/audio/Media.h"

namespace native {

class Playback : public Object {
public:
  explicit Playback(std::shared_ptr<Media> media);
  ~Playback() override;

  // Control, from any thread but the mixing one.
  bool SetMedia(std::shared_ptr<Media> media);
  void Play();
  void Stop();
  void Pause();
  void Continue();
  void Seek(int64_t frame);
  // Until it has ended or was stopped.
  void WaitForEnd();

  PlaybackStatus Status() const { return status_; }
  // Of the media; null without one.
  const PlaybackFormat* Format();
  int64_t SamplesPlayed() const { return played_; }
  int64_t Place() const { return place_; }
  void Capture(bool enable) { captures_ = enable; }
  // The last frames that were heard, interleaved stereo.
  const float* Captured() const { return captured_.data(); }
  int32_t CapturedLength() const { return capturedLength_; }

  void SetEventReceiver(PlaybackEventDelegaty receiver, void* client);
  void SetStreamEventReceiver(PlaybackStreamEventDelegaty receiver, void* client);
  void SetSampleReceiver(PlaybackSampleNotifyDelegaty receiver, void* client);

  std::atomic<float> Gain = 1, Balance = 0;
  // How often it begins again, −1 without end.
  std::atomic<int32_t> LoopCount = 0;

  // The feeding thread's part.
  void Feed();
  // The mixing thread's part. `step` gets what is missing to silence when the sound breaks off, so that the
  // mixer can let it fade instead of clicking.
  void Mix(float* stereo, int64_t count, float (&step)[2]);

private:
  struct Block {
    static constexpr int64_t Frames = 512;
    std::array<float, Frames * 2> samples;
    int64_t count, place;
    uint32_t generation;
    bool isLast;
  };
  // 0.19 seconds: longer than the feeding thread ever sleeps, short enough to follow a change of the music.
  static constexpr uint32_t Blocks = 16;

  template <class Receiver> struct Listener {
    Receiver call = nullptr;
    void* client = nullptr;
  };

  void Drop();
  void Rewind(int64_t frame);
  bool GoOn();
  void NoticeEnd();
  void Add(float* stereo, const float* from, int64_t count, float leftStep, float rightStep);
  void Tell(PlaybackEvent event);

  // Control and feeding. Receivers may control the playback that calls them.
  std::recursive_mutex lock_;
  std::shared_ptr<Media> media_;
  PlaybackFormat format_;
  // Where it was last put is where it begins anew.
  int64_t cursor_ = 0, begin_ = 0, sinceBegin_ = 0, told_ = 0;
  int32_t loopsDone_ = 0;
  bool isFed_ = false, endIsTold_ = true;
  Listener<PlaybackEventDelegaty> events_;
  Listener<PlaybackStreamEventDelegaty> streamEvents_;
  Listener<PlaybackSampleNotifyDelegaty> samples_;

  std::atomic<PlaybackStatus> status_ = PlaybackStatus::INACTIVE;
  std::atomic<uint32_t> generation_ = 0, written_ = 0, read_ = 0;
  std::atomic<int64_t> played_ = 0, place_ = 0;
  std::array<Block, Blocks> ring_;

  // The mixing thread's own.
  int64_t used_ = 0;
  float left_ = 0, right_ = 0, last_[2] = {0, 0};
  bool sounds_ = false;
  std::atomic<bool> captures_ = false;
  std::array<float, Block::Frames * 2> captured_{};
  std::atomic<int32_t> capturedLength_ = 0;
};

}
