#include "core/VoskAudio/AudioStreamVorbis.h"

#include <charconv>

namespace VoskAudio {

namespace {

std::string Trim(std::string_view text) {
  constexpr std::string_view Blanks = " \t\r\n\v\f";
  auto from = text.find_first_not_of(Blanks);
  if (from == std::string_view::npos) return "";
  return std::string(text.substr(from, text.find_last_not_of(Blanks) - from + 1));
}

std::optional<int64_t> Number(std::string_view text) {
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  int64_t number = 0;
  auto end = text.data() + text.size();
  auto [rest, error] = std::from_chars(text.data(), end, number);
  if (error != std::errc() || rest != end) return std::nullopt;
  return number;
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
    auto key = Trim(comment->Key);
    comments_.Add(key, {key, comment->Value ? base::Text(Trim(comment->Value)) : base::Text()});
  }
  auto number = [&](const char* key) {
    auto* comment = comments_.Find(key);
    return comment ? Number(comment->Value) : std::nullopt;
  };
  auto start = number("LOOPSTART"), length = number("LOOPLENGTH");
  int64_t end = 0;
  if (!start || !length || *start < 0 || *length <= 0 || __builtin_add_overflow(*start, *length, &end))
    return;
  loopInfo_ = Loop{*start, end};
}

}
