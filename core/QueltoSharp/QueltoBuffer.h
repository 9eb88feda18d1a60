#pragma once

#include <functional>
#include <span>
#include <utility>

#include "base/Text.h"
#include "core/QueltoSharp/Stub.h"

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
  explicit QueltoBuffer(std::span<const uint8_t> datum) : QueltoBuffer() { Set(datum); }
  ~QueltoBuffer() { Dispose(); }
  QueltoBuffer(const QueltoBuffer&) = delete;

  native::Buffer* Obzekt() const { return obzekt_; }
  int32_t Length() const { return NativeMethods::KomQltBufferGetLength(obzekt_); }
  int32_t AllocatedLength() const { return NativeMethods::KomQltBufferGetAllocatedLength(obzekt_); }

  void Clear(bool truncate) { NativeMethods::KomQltBufferClear(obzekt_, truncate); }
  int32_t Alloc(int32_t size) { return NativeMethods::KomQltBufferAlloc(obzekt_, size); }
  int32_t Expand(int32_t size) { return NativeMethods::KomQltBufferExpand(obzekt_, size); }
  int32_t Append(std::span<const uint8_t> datum) {
    return NativeMethods::KomQltBufferAppend(obzekt_, datum.data(), int32_t(datum.size()));
  }
  int32_t Append(const QueltoBuffer& src) {
    return NativeMethods::KomQltBufferAppendEx(obzekt_, src.obzekt_);
  }
  int32_t Set(std::span<const uint8_t> datum) {
    return NativeMethods::KomQltBufferSet(obzekt_, datum.data(), int32_t(datum.size()));
  }
  int32_t Set(const QueltoBuffer& src) { return NativeMethods::KomQltBufferSetEx(obzekt_, src.obzekt_); }

  // A copy; absent when the buffer is empty.
  base::List<uint8_t> Get() const { return ToArray(obzekt_); }
  static base::List<uint8_t> ToArray(native::Buffer* o) {
    int32_t length = NativeMethods::KomQltBufferGetLength(o);
    if (length < 1) return {};
    const uint8_t* data = NativeMethods::KomQltBufferGet(o);
    return base::List<uint8_t>(data, data + length);
  }
  // Valid until the buffer changes.
  uint8_t* GetUnsafe() const { return NativeMethods::KomQltBufferAs(obzekt_); }

  void Dispose() {
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::KomQltBufferDispose(obzekt);
  }

private:
  struct NativeMethods {
    STUB(KomQltBufferCreate)
    STUB(KomQltBufferCreateFromType)
    STUB(KomQltBufferDispose)
    STUB(KomQltBufferSet)
    STUB(KomQltBufferSetEx)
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

// A counted text of the native library, decoded when it is taken over.
class UltraQueltoString {
public:
  using Encoding = std::function<base::Text(std::span<const uint8_t>)>;

  UltraQueltoString(native::UkraineString* ptr, const Encoding& encoding) : obzekt_(ptr) {
    if (ptr && ptr->Content) str_ = encoding({ptr->Content, std::size_t(std::max(ptr->Length, 0))});
  }
  ~UltraQueltoString() { Dispose(); }
  UltraQueltoString(const UltraQueltoString&) = delete;

  const base::Text& String() const { return str_; }
  base::Text ToString() const { return str_.IsNull() ? "(null)" : str_; }
  void Dispose() {
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::Old(obzekt);
  }

  struct NativeMethods {
    STUB_AS(Old, UkraineStringFree)
    STUB_AS(New, UkraineStringNew)
  };

private:
  native::UkraineString* obzekt_;
  base::Text str_;
};

}
