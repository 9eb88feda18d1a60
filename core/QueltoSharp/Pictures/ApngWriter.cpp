/*
 * Writes named records as one native transaction: names are declared, Start ties the writer to a
 * stream, the data follows and Commit ends it. The handle, the stream and `finalized_` show how
 * far it has come, and steps check them before they reach the library.
 */
#include "core/QueltoSharp/Pictures/ApngWriter.h"

#include <utility>

#include "base/Utf.h"
#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/StringExtrnsion.h"

namespace QueltoSharp {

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
    return NativeMethods::QltApngCalcHash(bytes.data(), CountOf(bytes));
  };
  // Both cases are hashed, so "Face" and "face" give the same record.
  native::QLT_APNG_RECORD record{hash(base::ToUpper(name)), hash(base::ToLower(name)), 0, 0};
  NativeMethods::QltApngAddRecord(obzekt_, &record);
}

void ApngWriter::Start(std::shared_ptr<base::Stream> stream) {
  if (!obzekt_ || outStream_) return;
  outStream_ = std::make_unique<HyperQueltoStream>(std::move(stream));
  NativeMethods::QltApngBeginTransaction(obzekt_, outStream_->Obzekt());
}

PngResult ApngWriter::WriteRecord(std::span<const uint8_t> data) {
  if (!obzekt_ || !outStream_) return PngResult::FAILED;
  return NativeMethods::QltApngWriteRecord(obzekt_, data.data(), CountOf(data));
}

PngResult ApngWriter::Finish() {
  auto result = Commit();
  // Comes after the commit, whose writing may be what makes the stream fail.
  if (outStream_) outStream_->RaiseFailure();
  return result;
}

PngResult ApngWriter::Commit() {
  if (!obzekt_ || !outStream_ || finalized_) return PngResult::FAILED;
  // Set before the call, so even a failed commit isn't tried again by Dispose.
  finalized_ = true;
  return NativeMethods::QltApngCommitTransaction(obzekt_);
}

void ApngWriter::Dispose() {
  Commit();
  // The native writer goes before the adapter whose handle it was given.
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltApngDispose(obzekt);
  if (auto stream = std::exchange(outStream_, nullptr)) stream->Dispose();
}

}
