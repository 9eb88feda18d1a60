#pragma once

// Bytes that are read or written in order: a file, a record of an archive, a buffer, the body of an answer.
// Whoever is handed a stream for good gets a shared pointer and disposes it; a reference stays the caller's.

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>
#include <utility>

#include "base/Text.h"

namespace base {

struct IOException : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct FileNotFoundException : IOException {
  using IOException::IOException;
};
struct NotImplementedException : std::logic_error {
  using std::logic_error::logic_error;
};

enum class SeekOrigin { Begin, Current, End };

class Stream {
public:
  virtual ~Stream() = default;

  virtual bool CanRead() const = 0;
  virtual bool CanWrite() const = 0;
  virtual bool CanSeek() const = 0;
  virtual int64_t Length() const = 0;
  virtual int64_t Position() const = 0;
  void SetPosition(int64_t position) { Seek(position, SeekOrigin::Begin); }

  // The number of bytes put into the buffer, 0 at the end. A stream of the native library answers a failure
  // with a negative number; ReadToEnd raises it.
  virtual int64_t Read(std::span<uint8_t> buffer) = 0;
  // All of them, or an IOException.
  virtual void Write(std::span<const uint8_t> bytes) = 0;
  virtual void Flush() {}
  // The new position.
  virtual int64_t Seek(int64_t offset, SeekOrigin origin) = 0;
  virtual void SetLength(int64_t) { throw NotImplementedException("This stream's length can't be set"); }
  // Lets go of what is behind it; a second time does nothing. The destructor does the same, but can't report.
  virtual void Dispose() = 0;
};

class MemoryStream : public Stream {
public:
  // Empty, to be written.
  MemoryStream() : bytes_(List<uint8_t>::Empty()) {}
  explicit MemoryStream(List<uint8_t> bytes) : bytes_(std::move(bytes)) {}

  const List<uint8_t>& Bytes() const { return bytes_; }
  // What has been collected; the stream is empty afterwards.
  List<uint8_t> Take() { return position_ = 0, std::exchange(bytes_, List<uint8_t>::Empty()); }

  bool CanRead() const override { return isOpen_; }
  bool CanWrite() const override { return isOpen_; }
  bool CanSeek() const override { return isOpen_; }
  int64_t Length() const override { return int64_t(bytes_.size()); }
  int64_t Position() const override { return position_; }

  int64_t Read(std::span<uint8_t> buffer) override {
    RequireOpen();
    auto count = std::min(int64_t(buffer.size()), std::max<int64_t>(Length() - position_, 0));
    if (count > 0) std::memcpy(buffer.data(), bytes_.data() + position_, std::size_t(count));
    position_ += count;
    return count;
  }
  void Write(std::span<const uint8_t> bytes) override {
    RequireOpen();
    if (bytes.empty()) return;
    auto end = std::size_t(position_) + bytes.size();
    if (end > bytes_.size()) bytes_.resize(end);
    std::memcpy(bytes_.data() + position_, bytes.data(), bytes.size());
    position_ = int64_t(end);
  }
  int64_t Seek(int64_t offset, SeekOrigin origin) override {
    RequireOpen();
    int64_t from = origin == SeekOrigin::Begin ? 0 : origin == SeekOrigin::Current ? position_ : Length();
    if (offset < -from || offset > std::numeric_limits<int32_t>::max()) {
      throw IOException("The position lies outside the stream");
    }
    return position_ = from + offset;
  }
  void SetLength(int64_t length) override { RequireOpen(), bytes_.resize(std::size_t(length)); }
  // The bytes stay, so that what was written can still be taken.
  void Dispose() override { isOpen_ = false; }

private:
  void RequireOpen() const {
    if (!isOpen_) throw IOException("The stream is closed");
  }

  List<uint8_t> bytes_;
  int64_t position_ = 0;
  bool isOpen_ = true;
};

// Everything from the current position on. Throws IOException when the stream fails on the way.
inline List<uint8_t> ReadToEnd(Stream& stream) {
  constexpr std::size_t Step = 64 * 1024;
  // A length told beforehand saves copies, but only as a hint: what is read decides.
  constexpr int64_t MostHint = 64 << 20;
  int64_t rest = stream.CanSeek() ? stream.Length() - stream.Position() : 0;
  auto bytes = List<uint8_t>::Empty();
  bytes.resize(std::size_t(std::clamp<int64_t>(rest, 0, MostHint)) + 1);
  std::size_t used = 0;
  while (true) {
    if (bytes.size() == used) bytes.resize(std::max(bytes.size() * 2, used + Step));
    int64_t count = stream.Read(std::span<uint8_t>(bytes).subspan(used));
    if (count < 0) throw IOException("Reading failed with " + std::to_string(count));
    if (count == 0) break;
    used += std::size_t(count);
  }
  bytes.resize(used);
  return bytes;
}

}
