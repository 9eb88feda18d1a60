#pragma once

#include <string>

#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Streams/IObzektableStream.h"

namespace QueltoSharp {

// A stream of the native library: a file, or what an archive or a codec hands out. It owns its handle.
class UltraQueltoStream : public base::Stream, public IObzektableStream {
public:
  // Throw FileNotFoundException with the path when the file can't be opened.
  static std::unique_ptr<UltraQueltoStream> Open(const std::string& path, FILE_MODE mode);
  static auto OpenRead(const std::string& path) { return Open(path, FILE_MODE::READ); }
  // Both begin with an empty file.
  static auto OpenWrite(const std::string& path) { return Open(path, FILE_MODE::WRITE); }
  static auto OpenReadWrite(const std::string& path) { return Open(path, FILE_MODE::READ_WRITE); }
  // The bare handle, null when the file can't be opened; the caller disposes it.
  static native::Stream* OpenDictator(const std::string& path, FILE_MODE mode);

  // `extra` for a handle that came from a file.
  explicit UltraQueltoStream(native::Stream* obzekt, bool extra = false) : obzekt_(obzekt), isExtra_(extra) {}
  ~UltraQueltoStream() override { UltraQueltoStream::Dispose(); }
  UltraQueltoStream(const UltraQueltoStream&) = delete;

  native::Stream* Obzekt() const override { return obzekt_; }

  bool CanRead() const override { return NativeMethods::KomStreamCanRead(obzekt_); }
  bool CanWrite() const override { return NativeMethods::KomStreamCanWrite(obzekt_); }
  bool CanSeek() const override { return NativeMethods::KomStreamCanSeek(obzekt_); }
  int64_t Length() const override { return NativeMethods::KomStreamLength(obzekt_); }
  int64_t Position() const override { return NativeMethods::KomStreamPosition(obzekt_); }
  int64_t Read(std::span<uint8_t> buffer) override;
  void Write(std::span<const uint8_t> bytes) override;
  void Flush() override { NativeMethods::KomStreamFlush(obzekt_); }
  int64_t Seek(int64_t offset, base::SeekOrigin origin) override;
  void Dispose() override;

  struct NativeMethods {
    // Paths are UTF-8 on every system that the game runs on.
    STUB_AS(ExtraQueltoStreamFromFileA, ExtraQueltoStreamFromFile)
    STUB(ExtraQueltoStreamDispose)
    STUB(KomStreamDispose)
    STUB(KomStreamClose)
    STUB(KomStreamRead)
    STUB(KomStreamWrite)
    STUB(KomStreamFlush)
    STUB(KomStreamSeek)
    STUB(KomStreamPosition)
    STUB(KomStreamLength)
    STUB(KomStreamCanRead)
    STUB(KomStreamCanWrite)
    STUB(KomStreamCanSeek)
  };

private:
  native::Stream* obzekt_;
  bool isExtra_;
};

struct ObzektableStreamExtension {
  // Releases the handle behind a wrapper, or a bare one. Null is ignored.
  static void DisposeStreamDirect(IObzektableStream* stream);
  static void DisposeStreamDirect(native::Stream* obzekt);
};

}
