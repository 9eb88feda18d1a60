/*
 * Owns one byte buffer of the native library: a constructor creates or takes over the handle, the
 * members pass it to the stubs, and Dispose gives it back. The wrapper caches neither length nor
 * data, so changes that the library makes through the same handle show at once. Spans hand over
 * their size through CountOf, while Get copies the bytes out.
 */
#pragma once

#include <span>
#include <utility>

#include "base/Text.h"
#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

using native::AllocatorDisposition;

// A growable byte buffer of the native library. Operations answer with the new length, or −1.
class QueltoBuffer {
public:
  QueltoBuffer() : obzekt_(NativeMethods::KomQltBufferCreate()) {}
  explicit QueltoBuffer(AllocatorDisposition disposition)
      : obzekt_(NativeMethods::KomQltBufferCreateFromType(disposition)) {}
  // Takes over an existing buffer.
  explicit QueltoBuffer(native::Buffer* wrap) : obzekt_(wrap) {}
  // Delegating first makes the object count as built before Set runs, so the destructor still
  // frees the handle if Set throws.
  explicit QueltoBuffer(std::span<const uint8_t> datum) : QueltoBuffer() { Set(datum); }
  ~QueltoBuffer() { Dispose(); }
  // Two wrappers around one handle would dispose it twice.
  QueltoBuffer(const QueltoBuffer&) = delete;

  native::Buffer* Obzekt() const { return obzekt_; }
  int32_t Length() const { return NativeMethods::KomQltBufferGetLength(obzekt_); }
  int32_t AllocatedLength() const { return NativeMethods::KomQltBufferGetAllocatedLength(obzekt_); }

  void Clear(bool truncate) { NativeMethods::KomQltBufferClear(obzekt_, truncate); }
  int32_t Alloc(int32_t size) { return NativeMethods::KomQltBufferAlloc(obzekt_, size); }
  int32_t Expand(int32_t size) { return NativeMethods::KomQltBufferExpand(obzekt_, size); }
  int32_t Append(std::span<const uint8_t> datum) {
    return NativeMethods::KomQltBufferAppend(obzekt_, datum.data(), CountOf(datum));
  }
  int32_t Append(const QueltoBuffer& src) {
    return NativeMethods::KomQltBufferAppendEx(obzekt_, src.obzekt_);
  }
  int32_t Set(std::span<const uint8_t> datum) {
    return NativeMethods::KomQltBufferSet(obzekt_, datum.data(), CountOf(datum));
  }
  // For memory of the library, whose length only the caller knows.
  int32_t Set(const uint8_t* datum, int32_t length) {
    return NativeMethods::KomQltBufferSetUnsafe(obzekt_, datum, length);
  }
  int32_t Set(const QueltoBuffer& src) { return NativeMethods::KomQltBufferSetEx(obzekt_, src.obzekt_); }

  // A copy; absent when the buffer is empty.
  base::List<uint8_t> Get() const { return ToArray(obzekt_); }
  // Works on a bare handle too, and leaves its ownership where it was.
  static base::List<uint8_t> ToArray(native::Buffer* o) {
    int32_t length = NativeMethods::KomQltBufferGetLength(o);
    // Also catches a negative length, which would put the end of the copied range before its
    // start.
    if (length < 1) return {};
    const uint8_t* data = NativeMethods::KomQltBufferGet(o);
    return base::List<uint8_t>(data, data + length);
  }
  // Valid until the buffer changes.
  uint8_t* GetUnsafe() const { return NativeMethods::KomQltBufferAs(obzekt_); }

  void Dispose() {
    // The field is emptied before the call, so a second Dispose, or the destructor after an
    // explicit one, finds null and does nothing.
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::KomQltBufferDispose(obzekt);
  }

private:
  struct NativeMethods {
    STUB(KomQltBufferCreate)
    STUB(KomQltBufferCreateFromType)
    STUB(KomQltBufferDispose)
    STUB(KomQltBufferSet)
    STUB(KomQltBufferSetEx)
    STUB(KomQltBufferSetUnsafe)
    STUB(KomQltBufferAppend)
    STUB(KomQltBufferAppendEx)
    STUB(KomQltBufferAlloc)
    STUB(KomQltBufferExpand)
    STUB(KomQltBufferClear)
    STUB(KomQltBufferGet)
    STUB(KomQltBufferAs)
    STUB(KomQltBufferGetLength)
    STUB(KomQltBufferGetAllocatedLength)
  };

  native::Buffer* obzekt_;
};

}
