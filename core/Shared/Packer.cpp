/*
 * Does the part of packing that needs no templates: the buffer, the heads and the types with forms
 * of their own. Writes get space from Room and move at_ forward; Grow enlarges the buffer, and
 * Take cuts it to length and hands it over.
 */
#include "core/Shared/Packer.h"

#include <algorithm>

namespace VORN {

// end_ less the buffer's size is its start; with both pointers null the length is 0, so an unused
// Packer gives an empty string.
std::string Packer::Take() {
  bytes_.resize(size_t(at_ - (end_ - bytes_.size())));
  at_ = end_ = nullptr;
  return std::exchange(bytes_, {});
}

void Packer::Grow(size_t count) {
  // Resizing may move the buffer, so the written length is taken first: with 118 of 120 bytes used
  // and 9 needed, it grows to 240 and at_ stands at 118 again.
  size_t size = bytes_.size() - size_t(end_ - at_);
  bytes_.resize(std::max({size + count, bytes_.size() * 2, size_t(120)}));
  at_ = bytes_.data() + size;
  end_ = bytes_.data() + bytes_.size();
}

void Packer::Header(size_t count, uint8_t smallCode, uint8_t code16) {
  if (count < 16) return Byte(uint8_t(smallCode | count));
  // 16 values under 0xdc become dc 00 10; the 32-bit code is the next one, 0xdd.
  if (count <= UINT16_MAX) return Big(code16, uint16_t(count));
  Big(uint8_t(code16 + 1), uint32_t(count));
}

void Packer::Write(const base::Text& text) {
  if (text.IsNull()) return WriteNil();
  size_t size = text.size();
  if (size < 32) {
    Byte(uint8_t(0xa0 | size));
  } else if (size <= UINT8_MAX) {
    Big(0xd9, uint8_t(size));
  } else if (size <= UINT16_MAX) {
    Big(0xda, uint16_t(size));
  } else {
    Big(0xdb, uint32_t(size));
  }
  Append(text);
}

void Packer::Write(const Bytes& bytes) {
  if (bytes.IsNull()) return WriteNil();
  size_t size = bytes.size();
  if (size <= UINT8_MAX) {
    Big(0xc4, uint8_t(size));
  } else if (size <= UINT16_MAX) {
    Big(0xc5, uint16_t(size));
  } else {
    Big(0xc6, uint32_t(size));
  }
  Append(bytes);
}

// The timestamp extension, type -1: whole seconds up to the year 2106 in 4 bytes, all times of the years 1970
// to 2514 in 8, the others in 12.
void Packer::Write(base::DateTime time) {
  if (time.Kind() == base::DateTimeKind::Local) time = time.ToUtc();
  int64_t seconds = time.UnixSeconds();
  uint64_t nanoseconds = uint64_t(time.Ticks() % base::TicksPerSecond) * 100;
  if (seconds < 0 || seconds >> 34) {
    Big(0xc7, uint8_t(12));
    Big(0xff, uint32_t(nanoseconds));
    uint64_t swapped = Swap(uint64_t(seconds));
    return Append({reinterpret_cast<const char*>(&swapped), sizeof swapped});
  }
  // The nanoseconds stay below 2^30 and so fit above the 34 bits of seconds. Any fraction pushes
  // the value past 32 bits, which leaves the 4-byte form to whole seconds.
  uint64_t packed = nanoseconds << 34 | uint64_t(seconds);
  if (packed <= UINT32_MAX) {
    Byte(0xd6);
    Big(0xff, uint32_t(packed));
  } else {
    Byte(0xd7);
    Big(0xff, packed);
  }
}

// The reading of the clock, as if it were UTC, and the minutes by which that clock is ahead.
void Packer::Write(const base::DateTimeOffset& time) {
  WriteArray(2);
  Write(time.Clock());
  Signed(time.OffsetMinutes());
}

}
