#include "core/QueltoSharp/Binding/IID.h"

#include <functional>

namespace QueltoSharp {

IID IID::Generate(std::mt19937* rnd) {
  if (!rnd) {
    // One number of 32 bits would give only that many identifiers.
    std::random_device chance;
    std::seed_seq seed{chance(), chance(), chance(), chance()};
    std::mt19937 own(seed);
    return Generate(&own);
  }
  auto next = [&] { return uint32_t((*rnd)() & INT32_MAX); };
  IID iid{next(), uint16_t(next()), uint16_t(next()), {}};
  for (auto& byte : iid.Data4) byte = uint8_t(next());
  return iid;
}

std::size_t IID::GetHashCode() const { return Data1 ^ Data2 ^ Data3 ^ std::hash<const void*>()(&Data4); }

}
