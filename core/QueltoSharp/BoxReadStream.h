#pragma once

#include <memory>

#include "core/QueltoSharp/HyperQueltoStream.h"
#include "core/QueltoSharp/UltraQueltoStream.h"

namespace QueltoSharp {

// The content of one box, read while the container's stream stays open behind it. It doesn't need the reader
// that it came from. Unless KeepInnerStream is set, the container's stream is disposed with it.
class BoxReadStream : public base::Stream, public IObzektableStream {
public:
  BoxReadStream(native::Stream* box, std::unique_ptr<HyperQueltoStream> container)
      : obzekt_(box), readStream_(std::move(container)),
        innerStream_(std::make_unique<UltraQueltoStream>(box)) {}
  ~BoxReadStream() override;

  native::Stream* Obzekt() const override { return obzekt_; }

  bool KeepInnerStream() const { return keepInnerStream_; }
  void SetKeepInnerStream(bool keep);

  bool CanRead() const override { return innerStream_ && innerStream_->CanRead(); }
  bool CanWrite() const override { return innerStream_ && innerStream_->CanWrite(); }
  bool CanSeek() const override { return innerStream_ && innerStream_->CanSeek(); }
  int64_t Length() const override { return Inner().Length(); }
  int64_t Position() const override { return Inner().Position(); }
  // Throws a WaveFormException when the container can't be read.
  int64_t Read(std::span<uint8_t> buffer) override;
  void Write(std::span<const uint8_t> bytes) override { Inner().Write(bytes); }
  void Flush() override { Inner().Flush(); }
  int64_t Seek(int64_t offset, base::SeekOrigin origin) override { return Inner().Seek(offset, origin); }
  void SetLength(int64_t length) override { Inner().SetLength(length); }
  void Dispose() override;

private:
  struct NativeMethods {
    STUB(QltBoxReaderCloseStream)
  };

  UltraQueltoStream& Inner() const;

  native::Stream* obzekt_;
  std::unique_ptr<HyperQueltoStream> readStream_;
  std::unique_ptr<UltraQueltoStream> innerStream_;
  bool keepInnerStream_ = false;
};

}
