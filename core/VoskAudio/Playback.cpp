/*
 * Drives one native playback: plays it directly or on a worker, stops it, passes the library's
 * callbacks on to handlers and takes it down. Callbacks carry a token by which the playback is
 * looked up, and do nothing for one that isn't found. Play calls on workers are numbered; Stop and
 * the end of a call note a number too, and comparing them tells whether a call is still under way.
 * Dispose stops, waits for the worker and only then has the native playback destroyed.
 */
#include "core/VoskAudio/Playback.h"

#include <utility>

#include "core/QueltoSharp/Binding/Tokens.h"
#include "core/VoskAudio/VoskAudioContext.h"

namespace VoskAudio {

using Tokens = QueltoSharp::Tokens<Playback>;

std::shared_ptr<Playback> Playback::Create(native::Playback* handle,
                                           std::shared_ptr<VoskAudioContext> context) {
  std::shared_ptr<Playback> self(new Playback);
  self->obzekt_ = handle;
  self->audioContext_ = std::move(context);
  self->thisHandle_ = Tokens::Add(self);
  self->RetrievePUID();
  return self;
}

// Before the first worker call all three numbers are 0, so nothing is under way. With lastCall_ at
// 3 and the others at 2, call 3 is waiting or running, and is continued if paused.
bool Playback::IsPlayingAlready() {
  if (endedCall_ == lastCall_ || stoppedCall_ == lastCall_) return false;
  if (Status() == PlaybackStatus::PAUSED) Continue();
  return true;
}
void Playback::Play() {
  if (!obzekt_ || IsPlayingAlready()) return;
  if (NativeMethods::PalybackThreadRequired(Handle())) {
    PlayOnWorker([](native::Playback* handle) { return NativeMethods::PalybackPlay(handle); });
  } else {
    NativeMethods::PalybackPlay(Handle());
  }
}
void Playback::PlayAsStream() {
  if (!obzekt_ || IsPlayingAlready()) return;
  PlayOnWorker([](native::Playback* handle) { return NativeMethods::PalybackPlayAsStream(handle); });
}
void Playback::PlayOnWorker(int32_t (*play)(native::Playback*)) {
  auto call = ++lastCall_;
  // Dispose waits for the task, so the playback lives as long as it.
  playerTask_ = base::Run([this, call, play, before = playerTask_] {
    // Worker calls run one after the other, so a new one waits until a stopped one has returned.
    if (!before.IsEmpty()) before.Wait();
    // A Stop that came after this call was numbered 2 left stoppedCall_ at 2 and skips it; an
    // earlier Stop left 1 at most and lets it play.
    if (stoppedCall_ < call) play(Handle());
    endedCall_ = call;
  });
}

void Playback::Stop() {
  if (!obzekt_) return;
  // Noted before the native stop, so that a worker which hasn't begun yet finds it.
  stoppedCall_ = lastCall_.load();
  NativeMethods::PalybackStop(Handle());
}

PlaybackFormat Playback::GetFormat() {
  const PlaybackFormat* format = nullptr;
  // Without a native playback nothing is asked, format stays null and the last known copy is
  // returned.
  Ask(NativeMethods::PalybackGetPlaybackFormat, &format);
  if (format) playbackFormat_ = *format;
  return playbackFormat_;
}

int32_t Playback::SetAudioStream(const Media& media) {
  return obzekt_ ? NativeMethods::PalybackSetAudioStream(Handle(), media.Handle()) : -1;
}
int32_t Playback::UnbindAudioStream() {
  if (!obzekt_) return -1;
  // The library lets go first: without a reference the media may be disposed at any moment.
  auto result = NativeMethods::PalybackUnbindAudioStream(Handle());
  AssignStream(nullptr);
  return result;
}
void Playback::AssignStream(std::shared_ptr<Media> media) {
  std::lock_guard hold(mutex_);
  // An equal media keeps the one reference it has; going on would swap it for another.
  if (media && assignedStream_ && *media == *assignedStream_) return;
  if (media) media->Retain();
  if (assignedStream_) assignedStream_->Release();
  assignedStream_ = std::move(media);
}
std::shared_ptr<Media> Playback::AssignedStream() const {
  std::lock_guard hold(mutex_);
  return assignedStream_;
}

uint64_t Playback::AddPlaybackEvent(PlaybackEventDelegaty handler) {
  // Asked before the handler is added, since the list is never empty afterwards. The library is
  // told last, when there is a handler to serve.
  bool isFirst = events_.Empty();
  auto token = events_.Add(std::move(handler));
  if (isFirst) Ask(NativeMethods::PalybackSetEventDelegaty, OnEvent, thisHandle_);
  return token;
}
uint64_t Playback::AddStreamEvent(std::function<void(Playback&, PlaybackStreamEventArgs&)> handler) {
  bool isFirst = streamEvents_.Empty();
  auto token = streamEvents_.Add(std::move(handler));
  if (isFirst) Ask(NativeMethods::PalybackSetStreamEventDelegaty, OnStreamEvent, thisHandle_);
  return token;
}
uint64_t Playback::AddSampleNotify(PlaybackSampleNotifyDelegaty handler) {
  bool isFirst = sampleNotify_.Empty();
  auto token = sampleNotify_.Add(std::move(handler));
  if (isFirst) Ask(NativeMethods::PalybackSetSampleNotifyDelegaty, OnSamples, thisHandle_);
  return token;
}
void Playback::RemoveSampleNotify(uint64_t token) {
  sampleNotify_.Remove(token);
  if (sampleNotify_.Empty()) Ask(NativeMethods::PalybackSetSampleNotifyDelegaty, nullptr, nullptr);
}

void Playback::OnEvent(native::PlaybackEvent event, native::Playback*, void* client) {
  if (auto self = Tokens::Find(client)) self->events_(*self, event);
}
PlaybackStreamResponse Playback::OnStreamEvent(PlaybackStreamEvent, native::Playback*, void* client) {
  auto self = Tokens::Find(client);
  if (!self) return PlaybackStreamResponse::STOP;
  // Handlers change Response in place; what stands there after they have run is the answer, STOP
  // if none touched it.
  PlaybackStreamEventArgs arguments{*self};
  self->streamEvents_(*self, arguments);
  return arguments.Response;
}
void Playback::OnSamples(native::Playback*, void* client, int64_t count) {
  if (auto self = Tokens::Find(client)) self->sampleNotify_(*self, count);
}

void Playback::StopAndDisposeAsync(std::function<void()> handler) {
  Stop();
  // The captured pointer keeps the playback alive until the work is done. Unbinding comes first
  // because it needs the native handle that Dispose clears.
  auto finish = [self = shared_from_this(), handler = std::move(handler)] {
    self->UnbindAudioStream();
    self->Dispose();
    if (handler) handler();
  };
  // Without a worker call all of it, the handler included, runs before this returns.
  playerTask_.IsEmpty() ? finish() : playerTask_.Then(std::move(finish));
}

void Playback::Dispose() {
  if (isDisposed_.exchange(true)) return;
  Stop();
  if (!playerTask_.IsEmpty()) playerTask_.Wait();
  // DestroyPlayback reads the handle, so it is cleared afterwards. The media's reference goes
  // after that, when the mixer no longer uses it.
  if (obzekt_) audioContext_->DestroyPlayback(*this);
  obzekt_ = nullptr;
  AssignStream(nullptr);
  Tokens::Remove(std::exchange(thisHandle_, nullptr));
}

}
