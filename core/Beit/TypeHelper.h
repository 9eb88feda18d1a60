#pragma once

// For whoever takes the items of a list or dictionary apart by hand, as a list's decoder does:
//
//   auto decode = [](BeitReader& item) {
//     return TypeHelper::MapToValue<Row>(TypeHelper::ReadValue(item, TypeKey::Serializable));
//   };

#include <memory>
#include <utility>

#include "core/Beit/Decode.h"
#include "core/Beit/DumpObzekt.h"

namespace BeitLeader {

class TypeHelper {
public:
  // The item at the position, which is that of its size. The position then lies behind it.
  static BeitValue ReadValue(BeitReader& reader, TypeKey type, BeitTimeOption time = BeitTimeOption::Default);
  // The same for a dump.
  static std::shared_ptr<DumpObzekt> DumpValue(BeitReader& reader, TypeKey type,
                                               BeitTimeOption time = BeitTimeOption::Default);

  // Decodes what was handed out as a reader. A plain value stays what it is; any other form than T's fails.
  template <class T> static T MapToValue(BeitValue value) {
    constexpr TypeKey type = TypeMapper::ToTypeKey<T>();
    ExpectType(type, value.Type());
    auto& held = std::get<size_t(type)>(value);
    if constexpr (Beitable<T>) {
      return held.template ReadClass<T>();
    } else if constexpr (IsCollection(type)) {
      return held.template DangerousRead<T>();
    } else {
      return T(std::move(held));
    }
  }
};

}
