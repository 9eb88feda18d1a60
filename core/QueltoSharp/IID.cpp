/*
 * Makes identifiers from random numbers and hashes them by XOR over their fields.
 */
#include "core/QueltoSharp/IID.h"

#include <cstring>

#include "base/Random.h"

namespace QueltoSharp {

IID IID::Generate() {
  auto next = [] { return uint32_t(base::Random::Between(int64_t(0), int64_t(INT32_MAX))); };
  IID iid{next(), uint16_t(next()), uint16_t(next()), {}};
  for (auto& byte : iid.Data4) byte = uint8_t(next());
  return iid;
}

std::size_t IID::GetHashCode() const {
  uint64_t rest;
  // Copied, as reading the bytes through a cast pointer would break aliasing rules.
  std::memcpy(&rest, Data4.data(), sizeof rest);
  return std::size_t(Data1 ^ Data2 ^ Data3 ^ rest);
}

}
