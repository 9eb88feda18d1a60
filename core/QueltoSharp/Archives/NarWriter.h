#pragma once

// Writes a Nar archive into a stream that can seek, which goes with the writer:
//
//   NarWriter writer(stream);
//   writer.AllocRecord(2);
//   writer.StartTransaction();
//   writer.WriteRecord("a", first);
//   writer.WriteRecord("b", second);
//   writer.CommitTransaction();
//   writer.Dispose();

#include <memory>

#include "core/QueltoSharp/Archives/WaveFormString.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

namespace QueltoSharp {

using native::NAR_WRITER_RESULT;

class NarWriter {
public:
  explicit NarWriter(std::shared_ptr<base::Stream> stream)
      : outStram_(std::move(stream)), obzekt_(NativeMethods::NarWriterCreate(outStram_.Obzekt(), 0)) {}
  ~NarWriter() { DisposeWriter(); }
  NarWriter(const NarWriter&) = delete;

  // Room for so many more records; only before the transaction starts.
  NAR_WRITER_RESULT AllocRecord(int32_t num) { return NativeMethods::NarWriterAllocRecord(obzekt_, num); }
  NAR_WRITER_RESULT StartTransaction() { return NativeMethods::NarWriterStartTransaction(obzekt_); }
  // Disposes `stream`, whatever happens.
  NAR_WRITER_RESULT WriteRecord(const WaveFormString& name, base::Stream& stream);
  // Throws what the output threw while it was flushed.
  NAR_WRITER_RESULT CommitTransaction();

  native::NarWriter* Obzekt() const { return obzekt_; }
  // Throws what the output threw while it was closed.
  void Dispose();

private:
  struct NativeMethods {
    STUB(NarWriterCreate)
    STUB(NarWriterDispose)
    STUB(NarWriterAllocRecord)
    STUB(NarWriterStartTransaction)
    STUB(NarWriterWriteRecord)
    STUB(NarWriterCommitTransaction)
  };

  void DisposeWriter();

  HyperQueltoStream outStram_;
  native::NarWriter* obzekt_;
};

}
