#include "core/Beit/Bytes.h"

#include <algorithm>
#include <limits>

#include <fmt/format.h>

#include "base/Utf.h"

namespace BeitLeader {

namespace {

constexpr int32_t NanosecondsPerTick = 100;
constexpr int32_t MaxNanoseconds = 999'999'999;
constexpr int64_t MaxSpanSeconds = 315'576'000'000; // ten thousand years
constexpr int64_t MinUnixSeconds = -base::UnixEpochSeconds;
constexpr int64_t MaxUnixSeconds = 253'402'300'799; // the last second of the year 9999

int32_t WriteSeconds(std::vector<uint8_t>& bytes, int32_t offset, int64_t seconds, int64_t ticks) {
  もっこす::EnsureCapacity(bytes, offset, 12);
  もっこす::Write(bytes, offset, seconds);
  もっこす::Write(bytes, offset + 8, int32_t(ticks * NanosecondsPerTick));
  return 12;
}

}

void もっこす::Grow(std::vector<uint8_t>& bytes, int64_t needed) {
  if (needed > std::numeric_limits<int32_t>::max()) throw BeitError("2GiBを超えるBeitは書けない");
  int64_t doubled = std::min<int64_t>(int64_t(bytes.size()) * 2, std::numeric_limits<int32_t>::max());
  ResizeBuffer(bytes, needed < 256 ? 256 : std::max(needed, doubled));
}

void もっこす::ResizeBuffer(std::vector<uint8_t>& bytes, int64_t newSize) {
  if (newSize < 0) throw BeitError(fmt::format("ｻｲｽﾞが負の値やめれ => {}", newSize));
  bytes.resize(size_t(newSize));
}

int32_t もっこす::Write(std::vector<uint8_t>& bytes, int32_t offset, base::TimeSpan value) {
  return WriteSeconds(bytes, offset, value.ticks / base::TicksPerSecond, value.ticks % base::TicksPerSecond);
}

int32_t もっこす::Write(std::vector<uint8_t>& bytes, int32_t offset, base::DateTime value) {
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

std::string もっこす::ReadString(std::span<const uint8_t> bytes) {
  std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  uint64_t high = 0;
  for (size_t i = 0; i < bytes.size(); ++i) high |= bytes[i];
  if (high < 0x80 || base::IsValidUtf8(text)) return std::string(text);
  return base::ValidUtf8(text);
}

}
