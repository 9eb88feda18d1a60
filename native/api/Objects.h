#pragma once

// Buffers, counted texts, objects with an identity, and what the library says about itself.

#include <cstdint>

#include "native/api/Result.h"

namespace native {

class Allocator;
class Buffer;

// 1.0.6; Halvorne::WakeUp refuses a library of another version.
inline constexpr uint32_t Version = 0x00010006;

ENUM_OF(AllocatorDisposition, uint32_t, STANDARD, OVERRIDE, HEAP)

struct UkraineString {
  int32_t Length;
  uint8_t* Content;
};

// The identity of an object that several wrappers may share.
struct PUID_REF {
  uint32_t Data1;
  uint16_t Data2;
  uint16_t Data3;
  uint64_t Data4;
  bool operator==(const PUID_REF&) const = default;
};
static_assert(sizeof(PUID_REF) == 16);

ENUM_OF(LogLevel, uint32_t, TRACE = 2, DEBUG, INFO, WARNING, ERROR, FATAL)
using LogDelegaty = void (*)(void* client, LogLevel level, const char* tag, const char* message);

ENUM_OF(QueltoSignal, uint32_t, INT = 2, QUIT = 3, ILL = 4, TRAP = 5, ABRT = 6, FPE = 8, KILL = 9, BUS = 7,
        SEGV = 11)

struct PQLT_OS_VERSION {
  uint32_t MajorVersion;
  uint32_t MinorVersion;
  uint32_t BuildNumber;
  uint32_t PlatformId;
};

}
