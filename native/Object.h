#pragma once

// An object of the library that several wrappers of the game may share: media, voices. It has an identity of
// 128 bits and a count that its users raise and lower; the count frees nothing, its owner does.
//
// The handle that the game holds is the address of this part of the object, so a class with several bases
// extends this one first.

#include <atomic>
#include <cstdint>

#include "native/api/Objects.h"

namespace native {

class Object {
public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // The living object behind a handle, or null for any other handle.
  static Object* Find(void* handle);

  const PUID_REF identity;
  std::atomic<int32_t> references = 0;
};

}
