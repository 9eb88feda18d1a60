#pragma once

// The record archive: one file of many records, each known by the hash of its name and by its position.

#include <cstdint>

#include "native/api/Result.h"

namespace native {

class WaveFormReader;
class WaveFormWriter;
class Id3Frame;

ENUM_OF(WaveFormReaderResult, uint32_t, OK = 0, FAILED = 0x80000000, FILE_CORRUPTED = 0x80000001,
        NVALID_FORMAT = 0x80000002, INVALID_RECORD = 0x80000004, INVALID_VERSION = 0x80000008,
        CHECKSUM_ERROR = 0x80000010)

ENUM_OF(WAVEFORM_WRITER_RESULT, uint32_t, OK = 0, FAILED = 0x80000000, NAME_INVALID = 0x80000002,
        NAME_DUPLICATE = 0x80000004, HEADER_CLOSED = 0x80000008, TRANSACTION_NOT_STARTED = 0x80000010,
        NO_DATA = 0x80000020, CRYPTO_FAILED = 0x80000040, COMPRESS_FAILED = 0x80000080)

ENUM_OF(WAVEFORM_RECORD_FLAG, uint32_t, None = 0, COMPRESSED = 1, ENCRYPTED = 2)
ENUM_FLAGS(WAVEFORM_RECORD_FLAG)
ENUM_OF(WAVEFORM_CREATE_FLAG, uint32_t, None = 0, RandomFill = 1, Default = 1)

// What the read of a record's stream answers when its data can't be trusted.
ENUM_OF(ViolentQueltoStreamError, int32_t, CryptoFailed = -10, ChecksumIncorrect = -11)

struct QLT_WAVEFORM_RECORD {
  uint32_t Flags;
  uint32_t Sequence;
  uint32_t InputCC;
  uint32_t Alignment;
  uint64_t Name;
  int64_t Offset;
  int64_t Length;
  int64_t BlockCount;
  int64_t ArchiveLength;
  int64_t Padding;
};
static_assert(sizeof(QLT_WAVEFORM_RECORD) == 64);

struct QLT_WAVEFORM_RECORD_INFO {
  uint64_t Name;
  uint32_t Flags;
  uint32_t Alignment;
};
static_assert(sizeof(QLT_WAVEFORM_RECORD_INFO) == 16);

using EnumRecordProc = bool (*)(const QLT_WAVEFORM_RECORD* record, void* client);
using ProgressProc = void (*)(int64_t current, int64_t total, void* client);

}
