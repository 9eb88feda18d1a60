/*
 * Provides the sounds that playbacks read as stereo floats: decoded whole into memory, streamed
 * from a decoder, or wrapped to report events at given frames. OpenMedia picks one of the first
 * two by the source type. The game holds raw handles, which Keep registers, Find turns into shared
 * owners and Forget closes and drops. The decoder's stream must outlive a streamed sound until
 * Close, whereas one in memory is done with it once opened.
 */
#include "native/audio/Media.h"

#include <algorithm>
#include <unordered_map>

#include "native/Try.h"

namespace native {

namespace {

// Ten minutes in stereo take 200 MB; a sound of that length is music and belongs streamed.
constexpr int64_t MostInMemory = 10 * 60 * 44'100 * 2;

// Holds a share of each media, so a handle stays valid until Forget even if no playback uses it.
struct Kept {
  std::mutex lock;
  std::unordered_map<Media*, std::shared_ptr<Media>> media;
};
// Never destroyed: the game's last wrappers may go after the library's globals.
Kept& AllKept() {
  static auto& kept = *new Kept;
  return kept;
}

// Damaged files decode to anything, and one number that is none would silence the whole mix.
float Sane(float sample) { return sample > -4 && sample < 4 ? sample : 0; }

// One channel is heard on both sides; of more than two only the first two.
void ToStereo(const float* frames, int32_t channels, float* stereo, int64_t count) {
  int right = channels > 1;
  for (int64_t i = 0; i < count; ++i, frames += channels) {
    *stereo++ = Sane(frames[0]);
    *stereo++ = Sane(frames[right]);
  }
}

// Each reader brings its own cursor and the samples don't change after construction, so several
// can read at once without a lock.
class MemoryMedia : public Media {
public:
  MemoryMedia(Decoder& decoder, AudioFormat format) {
    constexpr int64_t Step = 16'384;
    auto width = size_t(decoder.Format.Channels);
    // The file may claim any length.
    auto hint = std::min(decoder.Length, MostInMemory / decoder.Format.Channels) * decoder.Format.Channels;
    // Caps the claim at 52,920,000 samples over all channels; it only spares regrowth, as the loop
    // below finds the true size.
    samples_.reserve(size_t(hint));
    // A short read ends the loop: 40,000 frames come as 16,384, 16,384 and 7,232. Beyond the limit
    // it stops after the current block, and Fits then refuses the sound.
    for (int64_t read = Step; read == Step && int64_t(samples_.size()) <= MostInMemory;) {
      auto used = samples_.size();
      samples_.resize(used + Step * width);
      read = decoder.Read(samples_.data() + used, Step);
      samples_.resize(used + size_t(read) * width);
    }
    for (auto& sample : samples_) sample = Sane(sample);
    Take(decoder, format);
    // Counted from what was decoded, whatever the file claims.
    Length = int64_t(samples_.size() / width);
  }
  bool Fits() const { return !samples_.empty() && int64_t(samples_.size()) <= MostInMemory; }

  int64_t Read(int64_t& cursor, float* stereo, int64_t count) override {
    cursor = std::max<int64_t>(cursor, 0);
    // With 1,000 frames and the cursor at 900, a request for 512 yields 100; a cursor past the end
    // yields 0.
    count = std::clamp<int64_t>(Length - cursor, 0, count);
    auto* from = samples_.data() + cursor * Format.Channels;
    if (Format.Channels == 2) {
      std::copy_n(from, count * 2, stereo);
    } else {
      ToStereo(from, Format.Channels, stereo, count);
    }
    cursor += count;
    return count;
  }
  const std::vector<float>* Samples() override { return &samples_; }

private:
  std::vector<float> samples_;
};

// There is one decoder and so one place for all readers; Read writes the cursor but never looks at
// it. The lock keeps Close from taking the decoder away during a read.
class StreamedMedia : public Media {
public:
  StreamedMedia(std::unique_ptr<Decoder> decoder, AudioFormat format) : decoder_(std::move(decoder)) {
    Take(*decoder_, format);
    Length = decoder_->Length;
  }

  int64_t Read(int64_t& cursor, float* stereo, int64_t count) override {
    std::lock_guard hold(lock_);
    if (!decoder_) return 0;
    float frames[Step * Decoder::MostChannels];
    // Gives at most 512 frames a call, so a caller wanting more has to ask again. The buffer fits
    // as long as the decoder keeps to MostChannels.
    auto read = decoder_->Read(frames, std::min<int64_t>(count, Step));
    ToStereo(frames, Format.Channels, stereo, read);
    cursor = position_ += read;
    return read;
  }
  void Seek(int64_t frame) override {
    std::lock_guard hold(lock_);
    // A Length of 0 means unknown, so no upper bound is checked then.
    if (!decoder_ || frame < 0 || (Length && frame > Length) || frame == position_) return;
    if (decoder_->Seek(frame)) position_ = frame;
  }
  int64_t Position() override {
    // A negative Heard means none is set; then the place of decoding serves.
    auto heard = Heard.load();
    return heard >= 0 ? heard : position_.load();
  }
  void Close() override {
    std::lock_guard hold(lock_);
    decoder_.reset();
  }

private:
  static constexpr int64_t Step = 512;

  std::mutex lock_;
  std::unique_ptr<Decoder> decoder_;
  std::atomic<int64_t> position_ = 0;
};

}

// Compares addresses only and never follows the handle, so a stale pointer that isn't in the map
// gives null.
std::shared_ptr<Media> Media::Find(Media* handle) {
  auto& kept = AllKept();
  std::lock_guard hold(kept.lock);
  auto place = kept.media.find(handle);
  return place == kept.media.end() ? nullptr : place->second;
}
Media* Media::Keep(std::shared_ptr<Media> media) {
  if (!media) return nullptr;
  auto& kept = AllKept();
  std::lock_guard hold(kept.lock);
  auto* handle = media.get();
  kept.media.emplace(handle, std::move(media));
  return handle;
}
void Media::Forget(Media* handle) {
  // This share keeps the media alive past the erase, so that its destructor, like Close, runs
  // without the registry's lock held.
  auto media = Find(handle);
  if (!media) return;
  // Its stream goes next: nothing may be read any more.
  media->Close();
  auto& kept = AllKept();
  std::lock_guard hold(kept.lock);
  kept.media.erase(handle);
}

// Empties the decoder's comments, sampler and loops into the media. The requested format changes
// only what is declared; the samples remain floats.
void Media::Take(Decoder& decoder, AudioFormat format) {
  Format = decoder.Format;
  Samplings = format == AudioFormat::INT ? AudioFormat::INT : AudioFormat::FLOAT;
  Format.BitsPerSample = Samplings == AudioFormat::INT ? 16 : 32;
  Comments = std::move(decoder.Comments);
  Sampler = std::move(decoder.Sampler);
  Loops = std::move(decoder.Loops);
}

std::shared_ptr<Media> OpenMedia(OpenDecoder open, Stream* stream, AudioStreamSourceType type,
                                 AudioFormat format) {
  if (!stream) return nullptr;
  return Try<std::shared_ptr<Media>>(nullptr, [&]() -> std::shared_ptr<Media> {
    auto decoder = open(*stream);
    if (!decoder) return nullptr;
    if (type == AudioStreamSourceType::Stream)
      return std::make_shared<StreamedMedia>(std::move(decoder), format);
    auto media = std::make_shared<MemoryMedia>(*decoder, format);
    return media->Fits() ? media : nullptr;
  });
}

EventableMedia::EventableMedia(std::shared_ptr<Media> inner) : inner_(std::move(inner)) {
  Format = inner_->Format, Samplings = inner_->Samplings, Length = inner_->Length;
  position_ = inner_->Position();
}

// Calls the receiver for the events at the current frame, once per arrival there. True means that
// a receiver moved the position, so Read has to report again for the new place.
bool EventableMedia::Report() {
  if (position_ == reported_ || !receiver_) return false;
  reported_ = position_;
  // The size is checked anew each round because a receiver may replace the events, and a jump ends
  // the loop since the rest belong to the old place.
  for (std::size_t i = 0; i < events_.size() && position_ == reported_; ++i) {
    // A copy: the receiver may set others.
    auto event = events_[i];
    if (event.Sample == position_) receiver_(&event, client_);
  }
  return position_ != reported_;
}

int64_t EventableMedia::Read(int64_t& cursor, float* stereo, int64_t count) {
  // A receiver that always seeks to the next event would hold the thread for ever.
  constexpr int MostJumps = 8;
  std::lock_guard hold(lock_);
  for (int jumps = 0; jumps < MostJumps && Report();) ++jumps;
  // Stops the read right at the next event: at frame 1,000 with an event at 1,200, a request for
  // 512 becomes 200, and the following Read reports it.
  for (auto& event : events_) {
    if (event.Sample > position_) count = std::min(count, event.Sample - position_);
  }
  auto read = inner_->Read(position_, stereo, count);
  // Having moved on, the same frame may be reported again when a loop returns to it; an empty read
  // doesn't repeat the report.
  if (read > 0) reported_ = -1;
  cursor = position_;
  return read;
}
void EventableMedia::Seek(int64_t frame) {
  std::lock_guard hold(lock_);
  if (frame < 0 || (Length && frame > Length)) return;
  inner_->Seek(frame);
  // Report notices a receiver's jump by this change.
  position_ = frame;
}
int64_t EventableMedia::Position() {
  auto heard = Heard.load();
  if (heard >= 0) return heard;
  std::lock_guard hold(lock_);
  return position_;
}
void EventableMedia::Close() {
  std::lock_guard hold(lock_);
  // No event reaches the client after closing.
  receiver_ = nullptr;
  inner_->Close();
}

void EventableMedia::SetReceiver(AudioEventDelegaty receiver, void* client) {
  std::lock_guard hold(lock_);
  receiver_ = receiver, client_ = client;
}
void EventableMedia::SetEvents(const AudioEvent* events, int32_t count) {
  std::lock_guard hold(lock_);
  // Null events or a negative count clear the list.
  events_.assign(events, events + (events ? std::max(count, 0) : 0));
}

}
