#include "core/Beit/Bytes.h"

#include <algorithm>
#include <limits>
#include <new>

#include <fmt/format.h>

#include "base/Utf.h"

namespace BeitLeader {

namespace {

constexpr int32_t NanosecondsPerTick = 100;
constexpr int32_t MaxNanoseconds = 999'999'999;
constexpr int64_t MaxSpanSeconds = 315'576'000'000; // ten thousand years
constexpr int64_t MinUnixSeconds = -base::UnixEpochSeconds;
constexpr int64_t MaxUnixSeconds = 253'402'300'799; // the last second of the year 9999

int32_t WriteSeconds(ByteArray& bytes, int32_t offset, int64_t seconds, int64_t ticks) {
  もっこす::EnsureCapacity(bytes, offset, 12);
  もっこす::Write(bytes, offset, seconds);
  もっこす::Write(bytes, offset + 8, int32_t(ticks * NanosecondsPerTick));
  return 12;
}

// How many bytes from the start are certainly valid UTF-8. Texts are nearly all ASCII and Japanese, whose
// characters take three bytes; what else there is gets looked at closely.
size_t EasyPart(std::span<const uint8_t> text) {
  size_t at = 0;
  while (at + 4 <= text.size()) {
    auto next = もっこす::Read<uint32_t>(text.data() + at);
    if ((next & 0x80808080) == 0) {
      at += 4;
    } else if ((next & 0xC0C0F0) == 0x8080E0 && text[at] != 0xE0 && text[at] != 0xED) {
      at += 3;
    } else if (text[at] < 0x80) {
      at += 1;
    } else {
      break;
    }
  }
  return at;
}

}

void ByteArray::Resize(size_t size) {
  if (size == size_) return;
  auto* data = static_cast<uint8_t*>(std::realloc(data_.get(), std::max<size_t>(size, 1)));
  if (!data) throw std::bad_alloc();
  (void)data_.release();
  data_.reset(data);
  size_ = size;
}

void もっこす::Grow(ByteArray& bytes, int64_t needed) {
  if (needed > std::numeric_limits<int32_t>::max()) throw BeitError("2GiBを超えるBeitは書けない");
  int64_t doubled = std::min<int64_t>(int64_t(bytes.size()) * 2, std::numeric_limits<int32_t>::max());
  ResizeBuffer(bytes, needed < 256 ? 256 : std::max(needed, doubled));
}

void もっこす::ResizeBuffer(ByteArray& bytes, int64_t newSize) {
  if (newSize < 0) throw BeitError(fmt::format("ｻｲｽﾞが負の値やめれ => {}", newSize));
  bytes.Resize(size_t(newSize));
}

int32_t もっこす::Write(ByteArray& bytes, int32_t offset, base::TimeSpan value) {
  return WriteSeconds(bytes, offset, value.ticks / base::TicksPerSecond, value.ticks % base::TicksPerSecond);
}

int32_t もっこす::Write(ByteArray& bytes, int32_t offset, base::DateTime value) {
  // East of Greenwich the first hours of the year 1 lie before the calendar.
  int64_t ticks = std::clamp<int64_t>(value.ToUtc().Ticks(), 0, base::MaxTicks);
  return WriteSeconds(bytes, offset, ticks / base::TicksPerSecond - base::UnixEpochSeconds,
                      ticks % base::TicksPerSecond);
}

base::TimeSpan もっこす::ReadTimeSpan(const uint8_t* bytes) {
  auto seconds = Read<int64_t>(bytes);
  auto nanoseconds = Read<int32_t>(bytes + 8);
  bool isNormal = nanoseconds >= -MaxNanoseconds && nanoseconds <= MaxNanoseconds &&
                  seconds >= -MaxSpanSeconds && seconds <= MaxSpanSeconds &&
                  !(seconds > 0 && nanoseconds < 0) && !(seconds < 0 && nanoseconds > 0);
  if (!isNormal) throw BeitError("Duration was not a valid normalized duration");
  return {seconds * base::TicksPerSecond + nanoseconds / NanosecondsPerTick};
}

base::DateTime もっこす::ReadDateTime(const uint8_t* bytes) {
  auto seconds = Read<int64_t>(bytes);
  auto nanoseconds = Read<int32_t>(bytes + 8);
  if (nanoseconds < 0 || nanoseconds > MaxNanoseconds || seconds < MinUnixSeconds ||
      seconds > MaxUnixSeconds) {
    throw BeitError(
        fmt::format("Timestamp contains invalid values: Seconds={}; Nanos={}", seconds, nanoseconds));
  }
  int64_t ticks =
      (seconds + base::UnixEpochSeconds) * base::TicksPerSecond + nanoseconds / NanosecondsPerTick;
  return base::DateTime(ticks, base::DateTimeKind::Utc);
}

base::Text もっこす::ReadString(std::span<const uint8_t> bytes) {
  std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  if (base::IsValidUtf8(text.substr(EasyPart(bytes)))) return text;
  return base::ValidUtf8(text);
}

}
