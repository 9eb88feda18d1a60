#pragma once

// The content of one record, read block by block out of an archive that stays open behind it. Reading may
// begin anywhere: only the blocks that are asked for are read, deciphered and unpacked.

#include <memory>
#include <vector>

#include "native/archives/Archive.h"
#include "native/streams/Stream.h"

struct ZSTD_DCtx_s;

namespace native {

class RecordStream : public Stream {
public:
  // With a key that isn't the archive's, every read answers CryptoFailed.
  RecordStream(const ArchiveHeader& header, const KeyContext* key, const QLT_WAVEFORM_RECORD& record,
               Stream& archive);

  // CryptoFailed or ChecksumIncorrect for a block that can't be trusted, −1 when the archive can't be read.
  int64_t Read(uint8_t* buffer, int64_t count) override;
  int64_t Seek(int64_t offset, SEEK_ORIGIN origin) override;
  int64_t Position() override { return position_; }
  int64_t Length() override { return record_.Length; }
  bool CanRead() const override { return IsOpen(); }
  bool CanSeek() const override { return IsOpen(); }
  void Close() override;

  // Whether a compressed record that is read from its beginning to its end is compared with the sum that was
  // taken when it came in: it shows what went wrong in packing, which no mark can. The marks are always
  // checked, and for a stored record they cover the very bytes that the sum would.
  bool checksSum = true;
  // Whether the archive's stream stays open when this one closes.
  bool keepsArchive = false;

private:
  bool IsCompressed() const { return (record_.Flags & uint32_t(WAVEFORM_RECORD_FLAG::COMPRESSED)) != 0; }
  bool IsOpen() const { return !archiveLife_.expired(); }
  // These answer 0, or the failure that a read answers with.
  int64_t Load(int64_t block, uint8_t* output);
  int64_t Find(int64_t block, int64_t& place, int64_t& stored);
  int64_t ReadArchive(int64_t place, uint8_t* buffer, int64_t count);

  struct Free {
    void operator()(ZSTD_DCtx_s* context) const;
  };

  QLT_WAVEFORM_RECORD record_;
  int64_t blockSize_;
  Stream& archive_;
  // Expired once this stream is closed, or the archive's is gone.
  std::weak_ptr<const void> archiveLife_;
  Seal seal_;
  bool hasKey_;
  int64_t position_ = 0;
  // Where each block of a compressed record begins, and where the last one ends; empty until needed.
  std::vector<int64_t> places_;
  std::vector<uint8_t> stored_;
  // The unpacked block that reading goes on in.
  std::vector<uint8_t> block_;
  int64_t loaded_ = -1;
  std::unique_ptr<ZSTD_DCtx_s, Free> unpacker_;
  uint64_t sum_ = 0;
  int64_t summed_ = 0;
};

}
