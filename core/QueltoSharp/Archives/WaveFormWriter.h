#pragma once

// Writes a record archive, from front to back:
//
//   WaveFormWriter writer(file);
//   writer.SetCryptoKey(key, ENCODE::MARNELL_CBC);
//   writer.BeginTransaction();
//   writer.WriteRecord("Card", bytes);
//   writer.CommitTransaction();
//   writer.Dispose();
//
// Key, cipher and block size are set before the transaction begins, texts and pictures at any time before it
// commits. An archive without a commit can't be opened. The operations answer with the library's result.
// They throw only what a stream threw while it was flushed or closed.

#include <memory>
#include <span>

#include "base/Text.h"
#include "core/QueltoSharp/Archives/WaveFormString.h"
#include "core/QueltoSharp/Ciphers/Ck.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

namespace QueltoSharp {

using native::WAVEFORM_CREATE_FLAG;
using native::WAVEFORM_WRITER_RESULT;

class WaveFormWriter {
public:
  using Bytes = std::span<const uint8_t>;

  // The stream goes with the writer.
  explicit WaveFormWriter(std::shared_ptr<base::Stream> stream,
                          WAVEFORM_CREATE_FLAG options = WAVEFORM_CREATE_FLAG::RandomFill);
  ~WaveFormWriter();
  WaveFormWriter(const WaveFormWriter&) = delete;

  // Whether the records that follow are compressed.
  bool Compression = false;

  WAVEFORM_WRITER_RESULT SetCryptoKey(const Ck& key, ENCODE encode);
  // Makes room for so many entries.
  WAVEFORM_WRITER_RESULT AllocRecord(int32_t count);
  int32_t GetBlockSize() const;
  // Answers with the size that was taken.
  int32_t SetBlockSize(int32_t size);
  int64_t GetCurrentArchiveSize() const;

  WAVEFORM_WRITER_RESULT BeginTransaction();
  // The stream is read to its end and disposed.
  WAVEFORM_WRITER_RESULT WriteRecord(uint64_t name, base::Stream& inputStream);
  WAVEFORM_WRITER_RESULT WriteRecord(const WaveFormString& name, base::Stream& inputStream) {
    return WriteRecord(name.Hash, inputStream);
  }
  WAVEFORM_WRITER_RESULT WriteRecord(uint64_t name, Bytes input);
  WAVEFORM_WRITER_RESULT WriteRecord(const WaveFormString& name, Bytes input) {
    return WriteRecord(name.Hash, input);
  }
  // Filler that no reader finds: the given bytes (a negative length means all of them), or any.
  WAVEFORM_WRITER_RESULT WriteDummyRecord(Bytes data, int32_t length);
  WAVEFORM_WRITER_RESULT WritePaddingRecord(int32_t length);
  WAVEFORM_WRITER_RESULT CommitTransaction();

  // Tags have four bytes, in text four ASCII letters; others throw std::out_of_range.
  WAVEFORM_WRITER_RESULT AddText(Bytes tag, Bytes text);
  WAVEFORM_WRITER_RESULT AddText(const base::Text& tag, const base::Text& text);
  WAVEFORM_WRITER_RESULT SetArtwork(const base::Text& mime, const base::Text& descr, uint8_t type,
                                    Bytes image);
  WAVEFORM_WRITER_RESULT SetID3Text(const base::Text& tag, const base::Text& text);

  native::WaveFormWriter* Obzekt() const { return obzekt_; }
  void Dispose();

private:
  WAVEFORM_WRITER_RESULT SetFrame(auto&& fill);

  std::unique_ptr<HyperQueltoStream> outStram_;
  native::WaveFormWriter* obzekt_;
};

}
