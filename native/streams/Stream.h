#pragma once

// What the library reads from and writes to: a file, a copy in memory, a record of an archive, or a stream
// that the game keeps and answers for. Archives and codecs know only this class.

#include <cstdint>
#include <memory>
#include <vector>

#include "native/api/Streams.h"

namespace native {

class Stream {
public:
  virtual ~Stream() = default;

  // Both answer with the number of bytes, a read with 0 at the end, and with a negative number when they
  // fail.
  virtual int64_t Read(uint8_t*, int64_t) { return -1; }
  virtual int64_t Write(const uint8_t*, int64_t) { return -1; }
  virtual void Flush() {}
  // The new position, or -1.
  virtual int64_t Seek(int64_t, SEEK_ORIGIN) { return -1; }
  virtual int64_t Position() { return -1; }
  virtual int64_t Length() { return -1; }
  virtual bool CanRead() const { return false; }
  virtual bool CanWrite() const { return false; }
  virtual bool CanSeek() const { return false; }
  // Lets go of whatever the stream reads from. The handle stays valid, and fails, until it is disposed.
  virtual void Close() {}

  // Goes on until the buffer is full or the end is reached.
  int64_t ReadFully(uint8_t* buffer, int64_t count);
  bool WriteFully(const uint8_t* bytes, int64_t count);
  // All that is left, a piece at a time. False when either stream fails.
  bool CopyTo(Stream& output);

  // Expires with the stream: for whoever reads from one that its owner may dispose meanwhile.
  std::weak_ptr<const void> Lifeline() const { return life_; }

private:
  std::shared_ptr<const void> life_ = std::make_shared<char>();
};

// Bytes in memory, to be read.
class MemoryStream : public Stream {
public:
  explicit MemoryStream(std::vector<uint8_t> bytes) : bytes_(std::move(bytes)) {}

  int64_t Read(uint8_t* buffer, int64_t count) override;
  int64_t Seek(int64_t offset, SEEK_ORIGIN origin) override;
  int64_t Position() override { return position_; }
  int64_t Length() override { return int64_t(bytes_.size()); }
  bool CanRead() const override { return true; }
  bool CanSeek() const override { return true; }

private:
  std::vector<uint8_t> bytes_;
  int64_t position_ = 0;
};

// Everything from the stream's position on, read `step` bytes at a time. False when the stream fails.
bool ReadToEnd(Stream& stream, int64_t step, std::vector<uint8_t>& bytes);

}
