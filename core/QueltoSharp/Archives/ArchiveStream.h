#pragma once

#include <memory>

#include "core/QueltoSharp/Archives/WaveFormException.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace QueltoSharp {

// What the streams over a record, a copy and a box share: every operation goes to the native stream behind
// them, and a failed read throws a WaveFormException that names the reason.
class ArchiveStream : public base::Stream, public IObzektableStream {
public:
  native::Stream* Obzekt() const override { return innerStream_ ? innerStream_->Obzekt() : nullptr; }

  bool CanRead() const override { return innerStream_ && innerStream_->CanRead(); }
  bool CanWrite() const override { return innerStream_ && innerStream_->CanWrite(); }
  bool CanSeek() const override { return innerStream_ && innerStream_->CanSeek(); }
  int64_t Length() const override { return Inner().Length(); }
  int64_t Position() const override { return Inner().Position(); }
  int64_t Read(std::span<uint8_t> buffer) override;
  void Write(std::span<const uint8_t> bytes) override { Inner().Write(bytes); }
  void Flush() override { Inner().Flush(); }
  int64_t Seek(int64_t offset, base::SeekOrigin origin) override { return Inner().Seek(offset, origin); }

  // Whether the game's stream behind the adapter stays open when this one is disposed.
  bool KeepInnerStream() const { return keepInnerStream_; }
  void SetKeepInnerStream(bool keep);

protected:
  // `source` is the adapter that the native stream reads through, if it has one.
  explicit ArchiveStream(std::unique_ptr<UltraQueltoStream> stream,
                         std::unique_ptr<HyperQueltoStream> source = nullptr)
      : readStream_(std::move(source)), innerStream_(std::move(stream)) {}

  // The second half of Dispose, once the native stream has let go of what it reads from: frees it, and
  // disposes the adapter.
  void Release();

private:
  UltraQueltoStream& Inner() const;

  std::unique_ptr<HyperQueltoStream> readStream_;
  std::unique_ptr<UltraQueltoStream> innerStream_;
  bool keepInnerStream_ = false;
};

}
