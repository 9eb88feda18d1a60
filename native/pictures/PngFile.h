#pragma once

// Ground for everything that reads or writes picture files with libpng. The library reports an error by a
// long jump, over which no destructor runs: work that calls it stands in Guard, keeps its state in members,
// and makes no objects of its own.

#include <png.h>

#include <cstdint>

#include "native/streams/Stream.h"

namespace native {

class PngFile {
public:
  PngFile(const PngFile&) = delete;

protected:
  PngFile(Stream& stream, bool writes) : stream_(stream), writes_(writes) {
    png_ = writes ? png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, OnError, OnWarning)
                  : png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, OnError, OnWarning);
    info_ = png_ ? png_create_info_struct(png_) : nullptr;
    if (png_ && writes) png_set_write_fn(png_, this, Write, Flush);
    if (png_ && !writes) png_set_read_fn(png_, this, Read);
  }
  ~PngFile() {
    writes_ ? png_destroy_write_struct(&png_, &info_) : png_destroy_read_struct(&png_, &info_, nullptr);
  }

  // False when libpng gave up on the way.
  bool Guard(auto&& work) {
    if (!info_ || setjmp(png_jmpbuf(png_))) return false;
    work();
    return true;
  }
  // Whether it gave up because of the stream, not of what was in it.
  bool StreamFailed() const { return streamFailed_; }
  // Libpng's own flush does nothing once the last row is written.
  void FlushStream() { stream_.Flush(); }
  int64_t Written() const { return written_; }

  png_structp png_ = nullptr;
  png_infop info_ = nullptr;

private:
  static void OnError(png_structp png, png_const_charp) { png_longjmp(png, 1); }
  static void OnWarning(png_structp, png_const_charp) {}
  static void Read(png_structp png, png_bytep bytes, size_t count) {
    auto& file = *static_cast<PngFile*>(png_get_io_ptr(png));
    int64_t done = file.stream_.ReadFully(bytes, int64_t(count));
    file.streamFailed_ = done < 0;
    if (done != int64_t(count)) png_error(png, "");
  }
  static void Write(png_structp png, png_bytep bytes, size_t count) {
    auto& file = *static_cast<PngFile*>(png_get_io_ptr(png));
    file.streamFailed_ = !file.stream_.WriteFully(bytes, int64_t(count));
    if (file.streamFailed_) png_error(png, "");
    file.written_ += int64_t(count);
  }
  static void Flush(png_structp png) { static_cast<PngFile*>(png_get_io_ptr(png))->FlushStream(); }

  Stream& stream_;
  bool writes_;
  bool streamFailed_ = false;
  int64_t written_ = 0;
};

}
