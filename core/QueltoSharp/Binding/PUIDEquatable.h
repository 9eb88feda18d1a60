#pragma once

// The wrapper of an object of the native library that several wrappers may share: media, voices, streams. The
// library gives each such object an identity of 128 bits and a reference count; wrappers of one object are
// equal. The count frees nothing: whoever made the object disposes it.

#include <cstdint>
#include <functional>
#include <optional>

#include "base/Text.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

class PUID {
public:
  explicit PUID(const native::PUID_REF& puid);

  int32_t GetHashCode() const { return hash_; }
  friend bool operator==(const PUID& a, const PUID& b) { return a.puid_ == b.puid_; }

  base::Text Glass;

private:
  native::PUID_REF puid_;
  int32_t hash_;
};

class PUIDEquatable {
public:
  virtual ~PUIDEquatable() = default;
  PUIDEquatable(const PUIDEquatable&) = delete;

  void* Obzekt() const { return obzekt_; }

  // Asks for the identity and, when there is one, begins to count references at 0. Later calls change
  // nothing.
  void RetrievePUID();
  // None when the library has no identity for the handle.
  const std::optional<QueltoSharp::PUID>& PUID();

  int RetainCount() const { return NativeMethods::VoskAudioGetPuidRef(obzekt_); }
  int Retain() { return NativeMethods::VoskAudioRetainPuidRef(obzekt_); }
  int Release() { return NativeMethods::VoskAudioReleasePuidRef(obzekt_); }

  bool IsEqualsPUID(const PUIDEquatable& e) const {
    return NativeMethods::VoskAudioEqualsPUID(obzekt_, e.obzekt_);
  }
  friend bool operator==(const PUIDEquatable& a, const PUIDEquatable& b) { return a.IsEqualsPUID(b); }
  // The wrapper's own: two wrappers of one object are equal, but need not share it.
  std::size_t GetHashCode() const { return std::hash<const void*>()(this); }

  struct NativeMethods {
    STUB_AS(VoskAudioGetPUID, QltGetPUID)
    STUB_AS(VoskAudioEqualsPUID, QltEqualsPUID)
    STUB_AS(VoskAudioGetPuidRef, QltGetPuidRef)
    STUB_AS(VoskAudioRetainPuidRef, QltRetainPuidRef)
    STUB_AS(VoskAudioReleasePuidRef, QltReleasePuidRef)
    STUB_AS(VoskAudioSetPuidRef, QltSetPuidRef)
  };

protected:
  PUIDEquatable() = default;

  // Set by the derived class when it has made its native object, cleared when it has disposed it.
  void* obzekt_ = nullptr;

private:
  std::optional<QueltoSharp::PUID> obzektPuid_;
};

}

template <> struct std::hash<QueltoSharp::PUID> {
  std::size_t operator()(const QueltoSharp::PUID& puid) const { return std::size_t(puid.GetHashCode()); }
};
