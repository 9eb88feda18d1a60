#pragma once

// A compiled image as a file: a header that looks like that of an LHA archive, a mark, the body's size, and
// the image as one record.

#include <array>

#include "base/Stream.h"
#include "core/Bytecode/VirtualObzekt.h"

namespace Y4::Internal {

// 66 bytes. A reader looks only at `header_size`.
struct LH2 {
  explicit LH2(uint16_t crc) : crc(crc) {}

  uint16_t header_size = 66;
  std::array<uint8_t, 5> method{'-', 'l', 'h', '0', '-'};
  uint32_t compressed_size_d = 100, uncompressed_size_d = 100, timestamp = 18120101;
  uint8_t attrib = 0, level = 2;
  uint16_t crc;
  uint8_t system_id = 82;
  uint16_t next_header_size = 7;
  uint8_t pad01 = 1;
  std::array<uint8_t, 4> onk{0x89, 0x50, 0x4E, 0x47};
  uint16_t next_header_size2 = 7;
  uint8_t pad02 = 2;
  std::array<uint8_t, 4> onk_d{0x28, 0x82, 0xA7, 0xFF};
  uint16_t next_header_size2_d = 7;
  uint8_t pad_51 = 81;
  uint32_t crc2 = 999;
  uint16_t next_header_size4 = 7;
  uint8_t pad_52 = 82;
  uint32_t filesize = 999;
  uint16_t next_header_size5 = 7;
  uint8_t pad_53 = 83;
  uint32_t rounding_size = 999;
  uint16_t next_header_size6 = 5;
  uint8_t pad0 = 0;
  uint16_t header_crc = 0, next_header_size3 = 0;
  FIELDS(header_size, method, compressed_size_d, uncompressed_size_d, timestamp, attrib, level, crc,
         system_id, next_header_size, pad01, onk, next_header_size2, pad02, onk_d, next_header_size2_d,
         pad_51, crc2, next_header_size4, pad_52, filesize, next_header_size5, pad_53, rounding_size,
         next_header_size6, pad0, header_crc, next_header_size3)
};

struct BeitCodeWriter {
  static void Write(base::Stream& stream, const VirtualObzekt& image);
};

struct BeitCodeReader {
  // Throws BeitLeader::BeitError for anything but a whole image.
  static std::shared_ptr<VirtualObzekt> Read(base::Stream& stream);
};

}
