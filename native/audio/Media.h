#pragma once

// What a playback sounds: samples that lie in memory, that are decoded while they play, that the game hands
// in, or another media with places that are reported. A playback pulls them as stereo, on the library's
// feeding thread.
//
// Media in memory may sound in many playbacks at once, each with a cursor of its own; all others have one
// position, and one playback at a time.
//
// The game may dispose a media while a playback still has it: then it ends there.

#include <atomic>
#include <mutex>
#include <vector>

#include "native/Object.h"
#include "native/audio/Decoder.h"

namespace native {

class Media : public Object, public std::enable_shared_from_this<Media> {
public:
  // The media behind a handle, null for one that was disposed.
  static std::shared_ptr<Media> Find(Media* handle);
  // Gives it a handle, which keeps it until Forget.
  static Media* Keep(std::shared_ptr<Media> media);
  static void Forget(Media* handle);

  // Stereo frames from the cursor on, which moves behind them. Fewer than asked for are no end; none are.
  virtual int64_t Read(int64_t& cursor, float* stereo, int64_t count) = 0;
  // Moves the common position of media that have one.
  virtual void Seek(int64_t) {}
  virtual int64_t Position() { return 0; }
  virtual int64_t Duration() { return Length; }
  // Null for media that are not in memory.
  virtual const std::vector<float>* Samples() { return nullptr; }
  virtual void Close() {}

  PlaybackFormat Format;
  AudioFormat Samplings = AudioFormat::FLOAT;
  int64_t Length = 0;
  std::vector<std::string> Comments;
  std::unique_ptr<SMPL_CHUNK> Sampler;
  std::vector<SMPL_LOOP> Loops;

  // The samples once more as 16-bit numbers, when somebody asked for them.
  std::vector<int16_t> WholeNumbers;

  // What is heard right now, while a playback sounds the media; else -1.
  std::atomic<int64_t> Heard = -1;

protected:
  void Take(Decoder& decoder, AudioFormat format);
};

// Null when the file can't be opened or doesn't fit into memory.
std::shared_ptr<Media> OpenMedia(OpenDecoder open, Stream* stream, AudioStreamSourceType type,
                                 AudioFormat format);

// Reports chosen places of another media. The receiver may seek: what is read next comes from there, so that
// a loop closes to the sample.
class EventableMedia : public Media {
public:
  explicit EventableMedia(std::shared_ptr<Media> inner);

  int64_t Read(int64_t& cursor, float* stereo, int64_t count) override;
  void Seek(int64_t frame) override;
  int64_t Position() override;
  int64_t Duration() override { return inner_->Duration(); }
  void Close() override;

  void SetReceiver(AudioEventDelegaty receiver, void* client);
  void SetEvents(const AudioEvent* events, int32_t count);

private:
  // Whether the receiver has moved the position.
  bool Report();

  // A receiver seeks within Read.
  std::recursive_mutex lock_;
  std::shared_ptr<Media> inner_;
  std::vector<AudioEvent> events_;
  AudioEventDelegaty receiver_ = nullptr;
  void* client_ = nullptr;
  int64_t position_ = 0, reported_ = -1;
};

}
