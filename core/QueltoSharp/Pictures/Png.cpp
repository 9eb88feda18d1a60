/*
 * Stores data in PNG files under a tag and version, and reads it back, through one library entry
 * each way. Streams without a native handle are wrapped in an adapter that calls back into them.
 */
#include "core/QueltoSharp/Pictures/Png.h"

#include <fmt/format.h>

#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Library.h"

namespace QueltoSharp {
namespace {

// The result points into `info`'s tag, so `info` must outlive it.
native::PNG_STRUCT Struct(const PngInfo& info) {
  return {info.Tag.IsNull() ? nullptr : info.Tag.c_str(), info.Version};
}

}

PngResult PngWriter::Write(const PngInfo& info, std::span<const uint8_t> data, base::Stream& stream) {
  auto header = Struct(info);
  if (StreamExtension::IsObzektable(&stream)) {
    return NativeMethods::QltCreatePNG(&header, data.data(), CountOf(data),
                                       StreamExtension::GetRawObzekt(&stream));
  }
  HyperQueltoStream adapter(stream);
  auto result = NativeMethods::QltCreatePNG(&header, data.data(), CountOf(data), adapter.Obzekt());
  // Disposed by hand, since this is where a failed flush or close is thrown.
  adapter.Dispose();
  return result;
}

PngResult PngReader::Read(const PngInfo& info, base::Stream& inputStream, base::Stream& destStream) {
  auto header = Struct(info);
  HyperQueltoStream input(inputStream), dest(destStream);
  auto result = NativeMethods::QltReadPNG(&header, input.Obzekt(), dest.Obzekt());
  dest.Dispose();
  input.Dispose();
  return result;
}

base::List<uint8_t> PngReader::Read(const PngInfo& info, base::Stream& inputStream) {
  base::MemoryStream memory;
  auto result = Read(info, inputStream, memory);
  if (native::Failed(result)) {
    throw QueltoTowerMansionException(fmt::format("0x{:08X}({})", uint32_t(result), FlagsText(result)));
  }
  // Read has disposed `memory` by now, so Take has to work on a disposed stream.
  return memory.Take();
}

}
