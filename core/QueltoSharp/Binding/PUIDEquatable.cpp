#include "core/QueltoSharp/Binding/PUIDEquatable.h"

namespace QueltoSharp {

PUID::PUID(const native::PUID_REF& puid)
    : puid_(puid), hash_(int32_t(puid.Data1 ^ puid.Data2 ^ puid.Data3 ^ uint32_t(puid.Data4) ^
                                 uint32_t(puid.Data4 >> 32))) {}

void PUIDEquatable::RetrievePUID() {
  // Counted references would be lost in a second round.
  if (obzektPuid_) return;
  const native::PUID_REF* puid = NativeMethods::VoskAudioGetPUID(obzekt_);
  if (!puid) return;
  NativeMethods::VoskAudioSetPuidRef(obzekt_, 0);
  obzektPuid_.emplace(*puid);
}

const std::optional<PUID>& PUIDEquatable::PUID() {
  RetrievePUID();
  return obzektPuid_;
}

}
