#include "core/Shared/Unpacker.h"

#include <cstdlib>

#include <fmt/format.h>

#include "base/Utf.h"

namespace VORN {

bool Unpacker::ReadNil() {
  if (at_ == end_ || uint8_t(*at_) != 0xc0) return false;
  ++at_;
  return true;
}

uint32_t Unpacker::ReadArray() {
  uint8_t code = Byte();
  if (code >> 4 == 0x9) return Count(code & 15);
  if (code == 0xdc) return Count(Big<uint16_t>());
  if (code == 0xdd) return Count(Big<uint32_t>());
  ThrowCode(code);
}

uint32_t Unpacker::ReadMap() {
  uint8_t code = Byte();
  if (code >> 4 == 0x8) return Count(code & 15);
  if (code == 0xde) return Count(Big<uint16_t>());
  if (code == 0xdf) return Count(Big<uint32_t>());
  ThrowCode(code);
}

void Unpacker::Skip() {
  // A counter in place of calls within calls: a few thousand nested arrays would otherwise use up the stack.
  for (uint64_t left = 1; left; --left) {
    uint8_t code = Byte();
    if (code < 0x80 || code >= 0xe0) continue;
    if (code < 0x90) {
      left += 2 * Count(code & 15);
    } else if (code < 0xa0) {
      left += Count(code & 15);
    } else if (code < 0xc0) {
      Take(code & 31);
    } else {
      switch (code) {
      case 0xc0:
      case 0xc2:
      case 0xc3: break;
      case 0xcc:
      case 0xd0: Take(1); break;
      case 0xcd:
      case 0xd1: Take(2); break;
      case 0xca:
      case 0xce:
      case 0xd2: Take(4); break;
      case 0xcb:
      case 0xcf:
      case 0xd3: Take(8); break;
      case 0xc4:
      case 0xd9: Take(Big<uint8_t>()); break;
      case 0xc5:
      case 0xda: Take(Big<uint16_t>()); break;
      case 0xc6:
      case 0xdb: Take(Big<uint32_t>()); break;
      // Extensions have one byte more, their type.
      case 0xd4:
      case 0xd5:
      case 0xd6:
      case 0xd7:
      case 0xd8: Take(1 + (size_t(1) << (code - 0xd4))); break;
      case 0xc7: Take(size_t(1) + Big<uint8_t>()); break;
      case 0xc8: Take(size_t(1) + Big<uint16_t>()); break;
      case 0xc9: Take(size_t(1) + Big<uint32_t>()); break;
      case 0xdc: left += Count(Big<uint16_t>()); break;
      case 0xdd: left += Count(Big<uint32_t>()); break;
      case 0xde: left += uint64_t(2) * Count(Big<uint16_t>()); break;
      case 0xdf: left += uint64_t(2) * Count(Big<uint32_t>()); break;
      default: ThrowCode(code);
      }
    }
  }
}

void Unpacker::Read(bool& value) {
  uint8_t code = Byte();
  if (code != 0xc2 && code != 0xc3) ThrowCode(code);
  value = code == 0xc3;
}

void Unpacker::Read(float& value) {
  if (at_ == end_) ThrowEnd();
  switch (uint8_t(*at_)) {
  case 0xca: ++at_, value = std::bit_cast<float>(Big<uint32_t>()); break;
  case 0xcb: ++at_, value = float(std::bit_cast<double>(Big<uint64_t>())); break;
  case 0xcf: value = float(Integer<uint64_t>()); break;
  default: value = float(Integer<int64_t>());
  }
}

void Unpacker::Read(base::Text& text) {
  uint8_t code = Byte();
  std::string_view read;
  if (code >> 5 == 5) {
    read = Take(code & 31);
  } else {
    switch (code) {
    case 0xc0: text = nullptr; return;
    case 0xd9: read = Take(Big<uint8_t>()); break;
    case 0xda: read = Take(Big<uint16_t>()); break;
    case 0xdb: read = Take(Big<uint32_t>()); break;
    default: ThrowCode(code);
    }
  }
  text = base::IsValidUtf8(read) ? base::Text(read) : base::Text(base::ValidUtf8(read));
}

void Unpacker::Read(Bytes& bytes) {
  uint8_t code = Byte();
  if (code >> 5 == 5) return void(bytes = Take(code & 31));
  switch (code) {
  case 0xc0: bytes = nullptr; break;
  case 0xc4: bytes = Take(Big<uint8_t>()); break;
  // Older peers wrote blocks with the heads of texts, which had no form of one byte.
  case 0xc5:
  case 0xda: bytes = Take(Big<uint16_t>()); break;
  case 0xc6:
  case 0xdb: bytes = Take(Big<uint32_t>()); break;
  default: ThrowCode(code);
  }
}

void Unpacker::Read(Nil&) {
  if (uint8_t code = Byte(); code != 0xc0) ThrowCode(code);
}

uint32_t Unpacker::ReadTimestampHead() {
  uint8_t code = Byte();
  uint32_t size = 0;
  switch (code) {
  case 0xd4:
  case 0xd5:
  case 0xd6:
  case 0xd7:
  case 0xd8: size = 1u << (code - 0xd4); break;
  case 0xc7: size = Big<uint8_t>(); break;
  case 0xc8: size = Big<uint16_t>(); break;
  case 0xc9: size = Big<uint32_t>(); break;
  default: ThrowCode(code);
  }
  if (int type = Big<int8_t>(); type != -1) {
    throw PackError(fmt::format("Extension TypeCode is invalid. typeCode: {}", type));
  }
  return size;
}

void Unpacker::Read(base::DateTime& time) {
  int64_t seconds = 0;
  uint32_t nanoseconds = 0;
  switch (uint32_t size = ReadTimestampHead()) {
  case 4: seconds = Big<uint32_t>(); break;
  case 8: {
    auto packed = Big<uint64_t>();
    nanoseconds = uint32_t(packed >> 34);
    seconds = int64_t(packed & 0x3'ffff'ffff);
    break;
  }
  case 12:
    nanoseconds = Big<uint32_t>();
    seconds = Big<int64_t>();
    break;
  default: throw PackError(fmt::format("Length of extension was {}. Either 4 or 8 were expected.", size));
  }
  constexpr int64_t LastSecond = base::MaxTicks / base::TicksPerSecond - base::UnixEpochSeconds;
  if (seconds < -base::UnixEpochSeconds || seconds > LastSecond) ThrowRange();
  int64_t ticks = base::UnixEpochTicks + seconds * base::TicksPerSecond + nanoseconds / 100;
  if (ticks > base::MaxTicks) ThrowRange();
  time = base::DateTime(ticks, base::DateTimeKind::Utc);
}

void Unpacker::Read(base::DateTimeOffset& time) {
  // No clock on earth is further from UTC.
  constexpr int MaxOffset = 14 * 60;
  if (ReadArray() != 2) throw PackError("Invalid DateTimeOffset format.");
  auto clock = Read<base::DateTime>();
  int offset = Integer<int16_t>();
  if (std::abs(offset) > MaxOffset) ThrowRange();
  time = base::DateTimeOffset(clock, offset);
  int64_t instant = time.ToUtc().Ticks();
  if (instant < 0 || instant > base::MaxTicks) ThrowRange();
}

void Unpacker::ThrowEnd() { throw PackError("The message ends too early"); }
void Unpacker::ThrowRange() { throw PackError("A value is out of range"); }
void Unpacker::ThrowCode(uint8_t code) {
  throw PackError(fmt::format("Unexpected msgpack code {} encountered.", code));
}
void Unpacker::ThrowUnion(std::string_view base) {
  throw PackError(
      fmt::format("Invalid Union data was detected. Type:global::VORN.Shared.Hubs.Authorized.{}", base));
}

}
