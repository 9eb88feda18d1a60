#pragma once

#include <memory>

#include "core/QueltoSharp/HyperQueltoStream.h"
#include "core/QueltoSharp/UltraQueltoStream.h"
#include "core/QueltoSharp/WaveFormException.h"

namespace QueltoSharp {

// What the two read streams of an archive share: every operation goes to the native stream behind them, and a
// failed read throws a WaveFormException that names the reason.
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

protected:
  explicit ArchiveStream(std::unique_ptr<UltraQueltoStream> stream) : innerStream_(std::move(stream)) {}
  UltraQueltoStream& Inner() const;
  // The native stream first lets go of what it reads from, and is freed last.
  void CloseNative();
  void DisposeInner();

  struct NativeMethods {
    STUB(QltWaveFormReaderCloseStream)
    STUB(QltWaveFormReadStreamEnableHashCheck)
    STUB(QltWaveFormReadStreamHashCheckEnabled)
    STUB(QltWaveFormReadStreamSetKeepInnerStream)
    STUB(QltWaveFormReadStreamKeepInnerStream)
    STUB(SuperQueltoBufferStream_FromStream)
  };

private:
  std::unique_ptr<UltraQueltoStream> innerStream_;
};

// One record of an archive, read while the archive's own stream stays open behind it.
class ViolentQueltoStream : public ArchiveStream {
public:
  // Over an archive in a stream of the game: the adapter, and unless KeepInnerStream says otherwise that
  // stream too, go with this one.
  ViolentQueltoStream(native::Stream* record, std::unique_ptr<HyperQueltoStream> archive);
  // Over an archive with a native stream, which this one never disposes, but keeps from going while it reads.
  explicit ViolentQueltoStream(native::Stream* record, std::shared_ptr<base::Stream> archive = nullptr);
  ~ViolentQueltoStream() override;

  bool HashCheck() const { return NativeMethods::QltWaveFormReadStreamHashCheckEnabled(Obzekt()); }
  void SetHashCheck(bool check) { NativeMethods::QltWaveFormReadStreamEnableHashCheck(Obzekt(), check); }
  bool KeepInnerStream() const { return keepInnerStream_; }
  void SetKeepInnerStream(bool keep);
  void Dispose() override;

private:
  std::unique_ptr<HyperQueltoStream> readStream_;
  std::shared_ptr<base::Stream> archive_;
  bool keepInnerStream_ = false;
};

// A native copy in memory that needs nothing else.
class ViolentQueltoStreamSuperBuffer : public ArchiveStream {
public:
  // From the stream's position to its end; the stream stays the caller's. Throws WaveFormException when it
  // fails.
  static std::unique_ptr<ViolentQueltoStreamSuperBuffer> FromStream(base::Stream& stream, int32_t bufferSize);

  explicit ViolentQueltoStreamSuperBuffer(native::Stream* buffer)
      : ArchiveStream(std::make_unique<UltraQueltoStream>(buffer)) {}
  explicit ViolentQueltoStreamSuperBuffer(std::unique_ptr<UltraQueltoStream> stream)
      : ArchiveStream(std::move(stream)) {}
  ~ViolentQueltoStreamSuperBuffer() override { ViolentQueltoStreamSuperBuffer::Dispose(); }

  void Dispose() override { CloseNative(), DisposeInner(); }
};

}
