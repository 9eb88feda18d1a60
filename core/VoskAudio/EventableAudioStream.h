#pragma once

#include <span>

#include "core/Tools/Handlers.h"
#include "core/VoskAudio/Media.h"

namespace VoskAudio {

struct EventableStreamEvent {
  int64_t Sample = 0;
  // The caller's own number.
  int32_t Tag = 0;
};

// Another media that tells when playing reaches chosen places. Handlers run on a thread of the library,
// before the sample at that place is read: one that seeks closes a loop without a gap.
class EventableAudioStream : public Media, public std::enable_shared_from_this<EventableAudioStream> {
public:
  // The inner media goes with this one. Throws AudioStreamException.
  static std::shared_ptr<EventableAudioStream> Create(std::shared_ptr<Media> stream);
  ~EventableAudioStream() override { EventableAudioStream::Dispose(); }
  void Dispose() override;

  void SetEvents(std::span<const EventableStreamEvent> events);

  ツール::Handlers<void(EventableAudioStream&, const EventableStreamEvent&)> OnEvent;

private:
  EventableAudioStream() = default;
  static void Report(const native::AudioEvent* event, void* client);

  struct NativeMethods {
    STUB(VoskAudioCreateEventableStream)
    STUB(VoskAudioEventableStreamSetEventDelegaty)
    STUB(VoskAudioEventableStreamSetEvents)
  };

  std::shared_ptr<Media> innerMedia_;
  EventableStreamEvent eventStub_;
  void* thisHandle_ = nullptr;
};

}
