/*
 * Wraps a media in a native one that reports chosen sample positions. The library knows this
 * object only by a token, which Report turns back into the object before it calls the handlers.
 */
#include "core/VoskAudio/EventableAudioStream.h"

#include <utility>
#include <vector>

#include "core/QueltoSharp/Binding/Tokens.h"

namespace VoskAudio {

using Tokens = QueltoSharp::Tokens<EventableAudioStream>;

std::shared_ptr<EventableAudioStream> EventableAudioStream::Create(std::shared_ptr<Media> stream) {
  std::shared_ptr<EventableAudioStream> self(new EventableAudioStream);
  // Stored before anything can fail: if Create throws, the destructor still disposes the inner
  // media. The stream passed in must not be null.
  self->innerMedia_ = std::move(stream);
  self->obzekt_ = NativeMethods::VoskAudioCreateEventableStream(self->innerMedia_->Handle());
  if (!self->obzekt_) throw AudioStreamException("CreateEventableStream FAILED");
  self->thisHandle_ = Tokens::Add(self);
  NativeMethods::VoskAudioEventableStreamSetEventDelegaty(self->Handle(), Report, self->thisHandle_);
  self->RetrievePUID();
  return self;
}

void EventableAudioStream::Dispose() {
  // The outer media goes first, as it plays from the inner one. The token goes last, and reports
  // that no longer find it are dropped.
  DisposeMedia(std::exchange(obzekt_, nullptr));
  if (auto inner = std::exchange(innerMedia_, nullptr)) inner->Dispose();
  Tokens::Remove(std::exchange(thisHandle_, nullptr));
}

void EventableAudioStream::SetEvents(std::span<const EventableStreamEvent> events) {
  std::vector<native::AudioEvent> records;
  for (auto& event : events) records.push_back({event.Sample, event.Tag});
  NativeMethods::VoskAudioEventableStreamSetEvents(Handle(), records.data(), int32_t(records.size()));
}

void EventableAudioStream::Report(const native::AudioEvent* event, void* client) {
  auto self = Tokens::Find(client);
  if (!self) return;
  // One field serves all reports, so a handler that wants to keep the event must copy it.
  self->eventStub_ = {event->Sample, event->Tag};
  self->OnEvent(*self, self->eventStub_);
}

}
