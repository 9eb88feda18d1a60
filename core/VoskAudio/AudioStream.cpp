/*
 * Opens media through the native library, with one entry point for each codec and way of reading.
 * OPEN passes the entry to OpenedMedia::Open, where Take first turns the source into a native
 * stream and keeps its owner in input_ or violent_. Dispose later releases the media and then that
 * owner.
 */
#include "core/VoskAudio/AudioStream.h"

#include <utility>

namespace VoskAudio {

native::Stream* OpenedMedia::Take(Source stream, bool wraps) {
  // Only a source that already has a native stream behind it can skip the adapter, and only if the
  // caller allows it.
  if (!wraps && QueltoSharp::StreamExtension::IsObzektable(stream.get())) {
    violent_ = std::move(stream);
    // The library gets a bare pointer, so violent_ has to keep the source alive as long as the
    // media.
    return QueltoSharp::StreamExtension::GetRawObzekt(violent_.get());
  }
  input_ = std::make_unique<QueltoSharp::HyperQueltoStream>(std::move(stream));
  return input_->Obzekt();
}

void OpenedMedia::Dispose() {
  // The library reads from the stream until it has let go of the media.
  DisposeMedia(std::exchange(obzekt_, nullptr));
  // The members are emptied before their contents are disposed, so a second call finds nothing to
  // do. After a failed opening there is no media, but the stream is still released here.
  if (auto input = std::exchange(input_, nullptr)) input->Dispose();
  if (auto violent = std::exchange(violent_, nullptr)) violent->Dispose();
}

// The lambda may capture format by reference because Open calls it before returning. The optional
// last argument is `wraps`: the two automatic kinds leave it out and can pass a native stream
// directly, while those with a named codec set it and always go through the adapter.
#define OPEN(entry, message, ...)                                                                            \
  Open([&](native::Stream* source) { return NativeMethods::entry(source, format); }, std::move(stream),      \
       message __VA_OPT__(, ) __VA_ARGS__)

void AudioStream::Create(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateAuto, "VoskAudioStreamCreateAuto 失敗");
}
void AudioStream::CreateDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateAutoFS, "VoskAudioStreamCreateAutoFS 失敗");
}
void AudioStream::CreateSystemCodec(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreate, "CreateSystemCodec", true);
}
void AudioStream::CreateSystemCodecDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateFS, "CreateSystemCodecDiskStraming 失敗", true);
}
void AudioStream::CreateOv(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateOv, "VoskAudioStreamCreateOv 失敗", true);
}
void AudioStream::CreateOvDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateOvFS, "VoskAudioStreamCreateOvFS 失敗", true);
}
void AudioStream::CreateFlac(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateFlac, "VoskAudioStreamCreateFlac 失敗", true);
}
void AudioStream::CreateFlacDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateFlacFS, "VoskAudioStreamCreateFlacFS 失敗", true);
}
void AudioStream::CreateOpus(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateOpus, "VoskAudioStreamCreateOpus 失敗", true);
}
void AudioStream::CreateOpusDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateOpusFS, "VoskAudioStreamCreateOpusFS 失敗", true);
}
void AudioStream::CreateWav(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateWav, "VoskAudioStreamCreateWav 失敗", true);
}
void AudioStream::CreateWavDiskStraming(Source stream, ::VoskAudio::AudioFormat format) {
  OPEN(VoskAudioStreamCreateWavFS, "VoskAudioStreamCreateWavFS 失敗", true);
}

}
