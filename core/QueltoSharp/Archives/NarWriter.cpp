/*
 * Feeds records to a native writer, whose output goes through the adapter outStram_.
 */
#include "core/QueltoSharp/Archives/NarWriter.h"

#include <utility>

namespace QueltoSharp {

NAR_WRITER_RESULT NarWriter::WriteRecord(const WaveFormString& name, base::Stream& stream) {
  native::QLT_NAR_WRITE_REQUEST request{.Name = name.Hash};
  HyperQueltoStream adapter(stream);
  auto result = NativeMethods::NarWriterWriteRecord(obzekt_, &request, adapter.Obzekt());
  adapter.Dispose();
  return result;
}

NAR_WRITER_RESULT NarWriter::CommitTransaction() {
  auto result = NativeMethods::NarWriterCommitTransaction(obzekt_);
  // Runs after the native commit, so a failure of the output is thrown in place of the result.
  outStram_.RaiseFailure();
  return result;
}

void NarWriter::Dispose() {
  // The native writer goes before the adapter it writes through.
  DisposeWriter();
  outStram_.Dispose();
}

void NarWriter::DisposeWriter() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::NarWriterDispose(obzekt);
}

}
