#pragma once

#include <utility>

#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

// A memory allocator of the library.
class Allocator {
public:
  explicit Allocator(native::AllocatorDisposition disposition)
      : obzekt_(NativeMethods::KomAllocatorCreate(disposition)) {}
  ~Allocator() { Dispose(); }
  Allocator(const Allocator&) = delete;

  native::Allocator* Obzekt() const { return obzekt_; }
  void Dispose() {
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::KomAllocatorDispose(obzekt);
  }

  // Gives free memory back to the system; `force` gives back all of it.
  static void Collect(bool force) { NativeMethods::QltExAllocatorCollect(force); }
  // Writes to the log how much memory is in use.
  static void Stats(bool force) { NativeMethods::QltExAllocatorStatus(force); }

private:
  struct NativeMethods {
    STUB(KomAllocatorCreate)
    STUB(KomAllocatorDispose)
    STUB(QltExAllocatorCollect)
    STUB(QltExAllocatorStatus)
  };

  native::Allocator* obzekt_;
};

}
