/*
 * Passes every call on to a stream that it owns, and counts in Streams how many such wrappers
 * haven't been disposed of. The count rises in the constructor and falls in Dispose, which the
 * destructor calls as well.
 */
#pragma once

#include <atomic>
#include <memory>
#include <utility>

#include "base/Stream.h"

namespace Vorn {

// A track's entry while somebody reads it.
class MuaStream : public base::Stream {
public:
  explicit MuaStream(std::unique_ptr<base::Stream> muast) : muast_(std::move(muast)) { ++Streams; }
  // Named with its class, since a destructor doesn't reach overrides of derived classes anyway.
  ~MuaStream() override { MuaStream::Dispose(); }

  // How many are open.
  static inline std::atomic<int32_t> Streams = 0;

  bool CanRead() const override { return muast_->CanRead(); }
  bool CanWrite() const override { return muast_->CanWrite(); }
  bool CanSeek() const override { return muast_->CanSeek(); }
  int64_t Length() const override { return muast_->Length(); }
  int64_t Position() const override { return muast_->Position(); }
  int64_t Read(std::span<uint8_t> buffer) override { return muast_->Read(buffer); }
  void Write(std::span<const uint8_t> bytes) override { muast_->Write(bytes); }
  void Flush() override { muast_->Flush(); }
  int64_t Seek(int64_t offset, base::SeekOrigin origin) override { return muast_->Seek(offset, origin); }
  void SetLength(int64_t length) override { muast_->SetLength(length); }
  void Dispose() override {
    // Only the first call gets past this. A Dispose followed by the destructor thus takes the
    // count from 1 to 0, not to −1.
    if (!std::exchange(isOpen_, false)) return;
    muast_->Dispose();
    --Streams;
  }

private:
  std::unique_ptr<base::Stream> muast_;
  bool isOpen_ = true;
};

}
