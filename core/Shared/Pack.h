#pragma once

// A value as the bytes that travel to and from the game's servers, and back. What a record needs for it is
// its list of members; Packer.h and Unpacker.h say how each type looks.

#include <string>
#include <string_view>

#include "core/Shared/Packer.h"
#include "core/Shared/Unpacker.h"

namespace VORN {

template <class T> std::string Pack(const T& value) {
  Packer packer;
  packer.Write(value);
  return packer.Take();
}

// Throws PackError. What follows the value is not looked at.
template <class T> T Unpack(std::string_view bytes) { return Unpacker(bytes).Read<T>(); }

}
