/*
 * Opens an Ogg Vorbis stream, then copies its comments into a dictionary and works out the loop
 * from two of them. Reading the comments needs the native handle, so it follows a successful
 * opening; a failed one throws before it.
 */
#include "core/VoskAudio/AudioStreamVorbis.h"

#include "base/ParseNumber.h"
#include "base/Utf.h"

namespace VoskAudio {

namespace {

// Music editors may write a plus sign.
std::optional<int64_t> Number(std::string_view text) {
  // Drops one leading plus: "+5" is parsed as "5". "+-5" stays whole, or it would turn into a
  // valid -5.
  return base::ParseNumber<int64_t>(text.substr(text.starts_with('+') && !text.starts_with("+-")));
}

}

void AudioStreamVorbis::Open(Source stream, AudioStreamSourceType type, ::VoskAudio::AudioFormat format) {
  OpenedMedia::Open(
      [&](native::Stream* source) {
        return NativeMethods::VoskAudioStreamVorbisOpenEx(source, type, format);
      },
      std::move(stream), "VoskAudioStreamVorbisOpenEx 失敗");
  ReadComments();
}

void AudioStreamVorbis::ReadComments() {
  int32_t count = NativeMethods::VoskAudioStreamVorbisGetCommentCount(Handle());
  for (int32_t i = 0; i < count; ++i) {
    auto* comment = NativeMethods::VoskAudioStreamVorbisGetComment(Handle(), i);
    if (!comment || !comment->Key) continue;
    std::string key(base::Trim(comment->Key));
    comments_.Add(key, {key, comment->Value ? base::Text(base::Trim(comment->Value)) : base::Text()});
  }
  auto number = [&](const char* key) {
    auto* comment = comments_.Find(key);
    return comment ? Number(comment->Value) : std::nullopt;
  };
  auto start = number("LOOPSTART"), length = number("LOOPLENGTH");
  int64_t end = 0;
  // LOOPSTART 1000 with LOOPLENGTH 500 gives the loop 1000 to 1500. A missing or malformed number,
  // a negative start, a length below 1 or a sum beyond 64 bits leaves loopInfo_ empty.
  if (!start || !length || *start < 0 || *length <= 0 || __builtin_add_overflow(*start, *length, &end))
    return;
  loopInfo_ = Loop{*start, end};
}

}
