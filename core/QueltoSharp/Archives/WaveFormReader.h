#pragma once

// Reads a record archive: the game tables, the built-in assets, the music. The reader holds only the index,
// so the archive's stream is handed in again with every read and may be another one each time:
//
//   WaveFormReader reader;
//   reader.SetCryptoKey(key);
//   reader.LoadHeader(*UltraQueltoStream::OpenRead(path));
//   auto bytes = reader.ReadAllByName("Card", *UltraQueltoStream::OpenRead(path), true);
//
// A record that isn't there is null. A wrong key and every changed bit are noticed: LoadHeader throws,
// ScanDataBlock answers with the result, and the streams throw a WaveFormException when they meet it.

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "base/Text.h"
#include "core/QueltoSharp/Archives/ViolentQueltoStream.h"
#include "core/QueltoSharp/Archives/WaveFormString.h"
#include "core/QueltoSharp/Archives/WaveFormTagReader.h"
#include "core/QueltoSharp/Ciphers/Ck.h"

namespace QueltoSharp {

using WaveFormRecord = native::QLT_WAVEFORM_RECORD;
// How many of the archive's blocks have been checked.
using WaveFormProgressDelegaty = std::function<void(int64_t current, int64_t total)>;

class WaveFormReader {
public:
  using Bytes = base::List<uint8_t>;

  WaveFormReader();
  ~WaveFormReader() { Dispose(); }
  WaveFormReader(const WaveFormReader&) = delete;

  // The reader keeps a copy of the key.
  WaveFormReaderResult SetCryptoKey(const Ck& key);
  // OK, or a WaveFormException with the result's name: FAILED for a wrong key, FILE_CORRUPTED for a cut or
  // unreadable file, CHECKSUM_ERROR for a damaged one. Records and tags then stay what they were. The stream
  // stays open.
  WaveFormReaderResult LoadHeader(base::Stream& stream);
  // Reads every block of the archive. The stream stays open.
  WaveFormReaderResult ScanDataBlock(base::Stream& stream,
                                     const WaveFormProgressDelegaty& delegaty = nullptr);
  WaveFormReaderResult ScanDataBlock(native::Stream* stream,
                                     const WaveFormProgressDelegaty& delegaty = nullptr);

  int32_t RecordCount() const { return NativeMethods::QltWaveFormReaderGetRecordCount(obzekt_); }
  // In the archive's order. Records without a name are filler, and come last.
  const std::vector<WaveFormRecord>& Records() const { return records_; }
  // Null before the first LoadHeader; the next one replaces it.
  const WaveFormTagReader* Id3Tag() const { return tagReader_ ? &*tagReader_ : nullptr; }

  std::optional<WaveFormRecord> GetRecord(int32_t index) const;
  std::optional<WaveFormRecord> GetRecordByName(uint64_t name) const;
  std::optional<WaveFormRecord> GetRecordByName(const WaveFormString& name) const {
    return GetRecordByName(name.Hash);
  }

  // A stream over one record, which reads from the archive as it goes. It keeps `input` and disposes it, but
  // a native one only when nobody else holds it; set KeepInnerStream to keep any other one open too.
  using RecordStream = std::unique_ptr<ViolentQueltoStream>;
  RecordStream GetStream(int32_t index, std::shared_ptr<base::Stream> input);
  RecordStream GetStreamByName(uint64_t name, std::shared_ptr<base::Stream> input);
  RecordStream GetStreamByName(const WaveFormString& name, std::shared_ptr<base::Stream> input) {
    return GetStreamByName(name.Hash, std::move(input));
  }
  // The same on the bare handle of an archive, which stays the caller's.
  RecordStream GetStreamObzektable(int32_t index, native::Stream* input);
  RecordStream GetStreamByNameObzektable(uint64_t name, native::Stream* input);
  RecordStream GetStreamByNameObzektable(const WaveFormString& name, native::Stream* input) {
    return GetStreamByNameObzektable(name.Hash, input);
  }

  // The record copied into memory, so that the archive may close. Only a name given as text disposes `input`,
  // unless that is a native stream.
  using RecordBuffer = std::unique_ptr<ViolentQueltoStreamSuperBuffer>;
  RecordBuffer GetSuperBufferStream(int32_t index, base::Stream& input);
  RecordBuffer GetSuperBufferStreamByName(uint64_t name, base::Stream& input);
  RecordBuffer GetSuperBufferStreamByName(const WaveFormString& name, base::Stream& input);
  RecordBuffer GetSuperBufferStreamObzektable(int32_t index, native::Stream* input);
  RecordBuffer GetSuperBufferStreamByNameObzektable(uint64_t name, native::Stream* input);
  RecordBuffer GetSuperBufferStreamByNameObzektable(const WaveFormString& name, native::Stream* input) {
    return GetSuperBufferStreamByNameObzektable(name.Hash, input);
  }

  // The record's bytes; absent when there is no such record. `closeStram` disposes `input`, unless that is a
  // native stream.
  Bytes ReadAll(int32_t index, base::Stream& input, bool closeStram);
  Bytes ReadAllByName(uint64_t name, base::Stream& input, bool closeStram);
  Bytes ReadAllByName(const WaveFormString& name, base::Stream& input, bool closeStram) {
    return ReadAllByName(name.Hash, input, closeStram);
  }
  // All that is left in the stream; absent for none.
  static Bytes ReadStreamToByteArray(base::Stream* stream);

  // Whether compressed records are compared with the sums that were taken when the archive was made.
  bool HashCheck() const { return NativeMethods::QltWaveFormReaderHashEnabled(obzekt_); }
  void SetHashCheck(bool check) { NativeMethods::QltWaveFormReaderEnableHashCheck(obzekt_, check); }
  // Whether LoadHeader reads the tags.
  bool LoadId3Tag() const { return NativeMethods::QltWaveFormReaderLoadId3TagEnabled(obzekt_); }
  void SetLoadId3Tag(bool load) { NativeMethods::QltWaveFormReaderEnableLoadId3Tag(obzekt_, load); }

  native::WaveFormReader* Obzekt() const { return obzekt_; }
  // Records stay; the tags go.
  void Dispose();

private:
  struct NativeMethods {
    STUB(QltWaveFormReaderCreate)
    STUB(QltWaveFormReaderDispose)
    STUB(QltWaveFormReaderSetCryptoKey)
    STUB(QltWaveFormReaderLoadHeader)
    STUB(QltWaveFormReaderEnumRecord)
    STUB(QltWaveFormReaderGetRecordCount)
    STUB(QltWaveFormReaderGetRecord)
    STUB(QltWaveFormReaderGetRecordByName)
    STUB(QltWaveFormReaderGetStream)
    STUB(QltWaveFormReaderGetStreamByName)
    STUB(QltWaveFormReaderGetSuperBuffer)
    STUB(QltWaveFormReaderGetSuperBufferByName)
    STUB(QltWaveFormReaderScanDataBlock)
    STUB(QltWaveFormReaderEnableHashCheck)
    STUB(QltWaveFormReaderHashEnabled)
    STUB(QltWaveFormReaderEnableLoadId3Tag)
    STUB(QltWaveFormReaderLoadId3TagEnabled)
  };

  RecordStream Open(auto& entry, auto key, std::shared_ptr<base::Stream> input);

  native::WaveFormReader* obzekt_;
  std::vector<WaveFormRecord> records_;
  std::optional<WaveFormTagReader> tagReader_;
};

}
