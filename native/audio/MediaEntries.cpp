#include <algorithm>
#include <cmath>

#include "native/Try.h"
#include "native/audio/BoundMedia.h"

namespace native {

namespace {

constexpr auto Whole = AudioStreamSourceType::Bufferd, Flowing = AudioStreamSourceType::Stream;

Media* Open(OpenDecoder open, Stream* stream, AudioStreamSourceType type, AudioFormat format) {
  return Try<Media*>(nullptr, [&] { return Media::Keep(OpenMedia(open, stream, type, format)); });
}

template <class T> std::shared_ptr<T> As(Media* handle) {
  return std::dynamic_pointer_cast<T>(Media::Find(handle));
}

}

Media* VoskAudioStreamCreate(Stream* stream, AudioFormat format) {
  return Open(OpenAny, stream, Whole, format);
}
Media* VoskAudioStreamCreateFS(Stream* stream, AudioFormat format) {
  return Open(OpenAny, stream, Flowing, format);
}
Media* VoskAudioStreamCreateAuto(Stream* stream, AudioFormat format) {
  return Open(OpenAny, stream, Whole, format);
}
Media* VoskAudioStreamCreateAutoFS(Stream* stream, AudioFormat format) {
  return Open(OpenAny, stream, Flowing, format);
}
Media* VoskAudioStreamCreateOv(Stream* stream, AudioFormat format) {
  return Open(OpenVorbis, stream, Whole, format);
}
Media* VoskAudioStreamCreateOvFS(Stream* stream, AudioFormat format) {
  return Open(OpenVorbis, stream, Flowing, format);
}
Media* VoskAudioStreamCreateFlac(Stream* stream, AudioFormat format) {
  return Open(OpenFlac, stream, Whole, format);
}
Media* VoskAudioStreamCreateFlacFS(Stream* stream, AudioFormat format) {
  return Open(OpenFlac, stream, Flowing, format);
}
Media* VoskAudioStreamCreateOpus(Stream* stream, AudioFormat format) {
  return Open(OpenOpus, stream, Whole, format);
}
Media* VoskAudioStreamCreateOpusFS(Stream* stream, AudioFormat format) {
  return Open(OpenOpus, stream, Flowing, format);
}
Media* VoskAudioStreamCreateWav(Stream* stream, AudioFormat format) {
  return Open(OpenWav, stream, Whole, format);
}
Media* VoskAudioStreamCreateWavFS(Stream* stream, AudioFormat format) {
  return Open(OpenWav, stream, Flowing, format);
}
Media* VoskAudioStreamVorbisOpenEx(Stream* stream, AudioStreamSourceType type, AudioFormat format) {
  return Open(OpenVorbis, stream, type, format);
}
Media* VoskAudioStreamWavOpenEx(Stream* stream, AudioStreamSourceType type, AudioFormat format) {
  return Open(OpenWav, stream, type, format);
}
void VoskAudioStreamDispose(Media* media) { Media::Forget(media); }

void VoskAudioStreamSeek(Media* media, int64_t frame) {
  if (auto found = Media::Find(media)) found->Seek(frame);
}
int32_t VoskAudioStreamVorbisGetCommentCount(Media* media) {
  auto found = Media::Find(media);
  return found ? int32_t(found->Comments.size()) : 0;
}
const VorbisComment_t* VoskAudioStreamVorbisGetComment(Media* media, int32_t index) {
  auto found = Media::Find(media);
  if (!found || index < 0 || size_t(index) >= found->Comments.size()) return nullptr;
  // Valid until this thread asks again.
  thread_local std::string raw, key, value;
  thread_local VorbisComment_t comment;
  return Try<const VorbisComment_t*>(nullptr, [&] {
    raw = found->Comments[size_t(index)];
    auto sign = raw.find('=');
    key = raw.substr(0, sign);
    value = sign == std::string::npos ? "" : raw.substr(sign + 1);
    comment = {raw.c_str(), key.c_str(), sign == std::string::npos ? nullptr : value.c_str()};
    return &comment;
  });
}
const SMPL_CHUNK* VoskAudioStreamWavGetSMPL(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Sampler.get() : nullptr;
}

AudioFormat VoskAudioMediaGetAudioFormat(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Samplings : AudioFormat::UNKNOWN;
}
int32_t VoskAudioMediaGetBitsPerSample(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Format.BitsPerSample : 0;
}
int32_t VoskAudioMediaGetChannels(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Format.Channels : 0;
}
int32_t VoskAudioMediaGetSampleRate(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Format.SampleRate : 0;
}
int64_t VoskAudioMediaGetDuration(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Duration() : 0;
}
int64_t VoskAudioMediaGetSamplePosition(Media* media) {
  auto found = Media::Find(media);
  return found ? found->Position() : 0;
}
int32_t VoskAudioMediaGetAudioRawSample(Media* media, RawMediaReference* raw) {
  auto found = Media::Find(media);
  auto* samples = found ? found->Samples() : nullptr;
  if (!samples || !raw) return -1;
  return Try(-1, [&] {
    *raw = {samples->data(), found->Length, int64_t(samples->size() * sizeof(float))};
    if (found->Samplings == AudioFormat::INT) {
      auto& whole = found->WholeNumbers;
      if (whole.empty()) {
        for (float sample : *samples)
          whole.push_back(int16_t(std::lrint(std::clamp(sample, -1.0f, 1.0f) * 32'767)));
      }
      *raw = {whole.data(), found->Length, int64_t(whole.size() * sizeof(int16_t))};
    }
    return 0;
  });
}

Media* VoskAudioCreateEventableStream(Media* media) {
  auto inner = Media::Find(media);
  if (!inner) return nullptr;
  return Try<Media*>(nullptr, [&] { return Media::Keep(std::make_shared<EventableMedia>(inner)); });
}
void VoskAudioEventableStreamSetEventDelegaty(Media* media, AudioEventDelegaty callback, void* client) {
  if (auto found = As<EventableMedia>(media)) found->SetReceiver(callback, client);
}
void VoskAudioEventableStreamSetEvents(Media* media, const AudioEvent* events, int32_t count) {
  auto found = As<EventableMedia>(media);
  if (found) Try(false, [&] { return found->SetEvents(events, count), true; });
}

Media* VoskAudioMediaBinderCreate(const MediaBinderInfo* info, const MediaBinderContext* context) {
  if (!info || !context || info->Channels < 1 || info->Channels > Decoder::MostChannels) return nullptr;
  return Try<Media*>(nullptr, [&] { return Media::Keep(std::make_shared<BoundMedia>(*info, *context)); });
}
int32_t VoskAudioMediaBinderDispose(Media* media) {
  if (!As<BoundMedia>(media)) return -1;
  Media::Forget(media);
  return 0;
}
int32_t VoskAudioMediaBinderSubmitBuffer(Media* media, const void* samples, int32_t size) {
  auto found = As<BoundMedia>(media);
  if (!found || !samples || size < 0) return -1;
  return Try(-1, [&] { return found->Submit(samples, size); });
}

}
