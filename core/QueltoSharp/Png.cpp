/*
 * Reads and writes tagged data in PNG files, and writes files of several named records. Single
 * pictures take one library call on a native handle, which an adapter provides for other streams.
 * ApngWriter keeps its handle and adapter across calls: AddRecord, Start, WriteRecord for the
 * data, then Finish.
 */
#include "core/QueltoSharp/Png.h"

#include <fmt/format.h>

#include <utility>

#include "base/Utf.h"
#include "core/QueltoSharp/Library.h"
#include "core/QueltoSharp/Results.h"
#include "core/QueltoSharp/StringExtrnsion.h"

namespace QueltoSharp {
namespace {

// Borrows the tag's characters, so the struct is valid only while `info` lives.
native::PNG_STRUCT Struct(const PngInfo& info) {
  return {info.Tag.IsNull() ? nullptr : info.Tag.c_str(), info.Version};
}

// More than the library can count is refused there.
int32_t Length(std::span<const uint8_t> data) { return data.size() > INT32_MAX ? -1 : int32_t(data.size()); }

}

PngResult PngWriter::Write(const PngInfo& info, std::span<const uint8_t> data, base::Stream& stream) {
  auto header = Struct(info);
  if (StreamExtension::IsObzektable(&stream)) {
    // A span of 3 GiB gets the length -1 here instead of a wrapped count. The stream's own handle
    // is used, so nothing is disposed.
    return NativeMethods::QltCreatePNG(&header, data.data(), Length(data),
                                       StreamExtension::GetRawObzekt(&stream));
  }
  HyperQueltoStream adapter(stream);
  auto result = NativeMethods::QltCreatePNG(&header, data.data(), Length(data), adapter.Obzekt());
  adapter.Dispose();
  return result;
}

PngResult PngReader::Read(const PngInfo& info, base::Stream& inputStream, base::Stream& destStream) {
  auto header = Struct(info);
  HyperQueltoStream input(inputStream), dest(destStream);
  auto result = NativeMethods::QltReadPNG(&header, input.Obzekt(), dest.Obzekt());
  // Explicit, so that what flushing or closing threw reaches the caller; the output goes first.
  dest.Dispose();
  input.Dispose();
  return result;
}

base::List<uint8_t> PngReader::Read(const PngInfo& info, base::Stream& inputStream) {
  base::MemoryStream memory;
  auto result = Read(info, inputStream, memory);
  if (native::Failed(result)) {
    // The cast shows the bits as they are: with bit 31 set, a signed value would print with a
    // minus sign.
    throw QueltoTowerMansionException(fmt::format("0x{:08X}({})", uint32_t(result), FlagsText(result)));
  }
  return memory.Take();
}

ApngWriter::ApngWriter() : obzekt_(NativeMethods::QltApngCreate()) {}
ApngWriter::~ApngWriter() {
  try {
    Dispose();
  } catch (...) {
    // The stream failed to close; only an explicit Dispose can tell.
  }
}

void ApngWriter::AddRecord(const base::Text& name) {
  if (!obzekt_) return;
  auto hash = [](const std::string& text) {
    auto bytes = StringExtrnsion::UTF32Bytes(text);
    return NativeMethods::QltApngCalcHash(bytes.data(), int32_t(bytes.size()));
  };
  // Upper and lower case are hashed separately, so the spelling's case makes no difference to the
  // record.
  native::QLT_APNG_RECORD record{hash(base::ToUpper(name)), hash(base::ToLower(name)), 0, 0};
  NativeMethods::QltApngAddRecord(obzekt_, &record);
}

void ApngWriter::Start(std::shared_ptr<base::Stream> stream) {
  // A second Start is ignored, and the first stream stays in use.
  if (!obzekt_ || outStream_) return;
  outStream_ = std::make_unique<HyperQueltoStream>(std::move(stream));
  NativeMethods::QltApngBeginTransaction(obzekt_, outStream_->Obzekt());
}

PngResult ApngWriter::WriteRecord(std::span<const uint8_t> data) {
  if (!obzekt_ || !outStream_) return PngResult::FAILED;
  return NativeMethods::QltApngWriteRecord(obzekt_, data.data(), Length(data));
}

PngResult ApngWriter::Finish() {
  if (!obzekt_ || !outStream_ || finalized_) return PngResult::FAILED;
  // Marks the attempt, not its success: after a failed commit, further calls return FAILED without
  // reaching the library.
  finalized_ = true;
  return NativeMethods::QltApngCommitTransaction(obzekt_);
}

void ApngWriter::Dispose() {
  // Commits a started transaction that nobody finished; otherwise it does nothing. It needs the
  // handle and the stream, so it runs before both are released.
  Finish();
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltApngDispose(obzekt);
  if (auto stream = std::exchange(outStream_, nullptr)) stream->Dispose();
}

}
