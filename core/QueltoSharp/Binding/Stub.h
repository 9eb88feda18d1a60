#pragma once

// How a wrapper calls the native library. Each wrapper names the entries it uses once:
//
//   struct NativeMethods {
//     STUB(CkNew)
//     STUB(CkDispose)
//   };
//
// and then calls NativeMethods::CkNew(). The first call loads the library and looks the entry up, so nothing
// has to be started before. Types and names come from the library's own table.

#include <atomic>
#include <stdexcept>

#include "native/api/Entries.h"

namespace QueltoSharp {

struct Symbol {
  static constexpr const char* libquelto_so = "VoskuTheVosk";
  // Alignment of the records that cross over.
  static constexpr int ｱﾗｲﾒﾝﾄ = 8;
};

struct DllNotFoundException : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct EntryPointNotFoundException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The address of an entry of the native library, which is loaded when it isn't yet. Throws the two above.
void* ResolveEntry(const char* exportName);

template <class Signature> class Stub;
template <class Result, class... Args> class Stub<Result(Args...)> {
public:
  constexpr explicit Stub(const char* exportName) : exportName_(exportName) {}

  Result operator()(Args... args) {
    auto entry = slot_.load(std::memory_order_acquire);
    if (!entry) {
      entry = reinterpret_cast<Entry>(ResolveEntry(exportName_));
      slot_.store(entry, std::memory_order_release);
    }
    return entry(args...);
  }

private:
  using Entry = Result (*)(Args...);

  const char* exportName_;
  std::atomic<Entry> slot_ = nullptr;
};

}

#define STUB(name) STUB_AS(name, name)
// The same entry under a name of the wrapper's own.
#define STUB_AS(name, entry)                                                                                 \
  static inline constinit ::QueltoSharp::Stub<decltype(::native::entry)> name{::native::exports::entry};
