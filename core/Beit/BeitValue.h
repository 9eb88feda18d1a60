#pragma once

// A value whose type only the data knows. The alternatives stand in the order of TypeKey, so that the index
// of what is held is its key; objects and collections are held as readers, not yet decoded.

#include <variant>

#include "base/Text.h"
#include "base/Time.h"
#include "core/Beit/BeitReader.h"
#include "core/Beit/ClassReader.h"
#include "core/Beit/ItemReaders.h"

namespace BeitLeader {

using BeitVariant =
    std::variant<bool, uint8_t, base::List<uint8_t>, int8_t, float, double, int16_t, uint16_t, int32_t,
                 uint32_t, int64_t, uint64_t, char16_t, base::Text, Decimal, Guid, base::TimeSpan,
                 base::DateTime, BeitReader, ClassReader, DictionaryReader, ListReader, ArrayReader>;

struct BeitValue : BeitVariant {
  using BeitVariant::BeitVariant;
  TypeKey Type() const { return TypeKey(index()); }
};

}
