#pragma once

// One object, list or dictionary to a complete buffer and back, in one call.

#include <functional>
#include <optional>

#include "core/Beit/BeitWriter.h"
#include "core/Beit/Decode.h"

namespace BeitLeader {

// Sets a reader's options before anything is read.
using DebeitPrepareDelegaty = std::function<void(BeitReader&)>;

class BeitConvert {
public:
  template <class T> static base::List<uint8_t> SerializeObzekt(const T& object) {
    BeitWriter writer;
    writer.Write(object);
    writer.Flush();
    return writer.Take();
  }

  // Empty when the first record is of another kind: an object can't come from a list, nor a list from an
  // object. Bytes without any record are an error. `bytes` is whatever a BeitReader takes.
  template <class T, class Bytes>
  static std::optional<T> DeserializeObzekt(const Bytes& bytes,
                                            const DebeitPrepareDelegaty& prepare = nullptr) {
    constexpr TypeKey type = TypeMapper::ToTypeKey<T>();
    constexpr Tag kind = type == TypeKey::List         ? Tag::LIST
                         : type == TypeKey::Dictionary ? Tag::DICTIONARY
                                                       : Tag::RECORD;
    BeitReader reader(bytes);
    if (prepare && kind == Tag::RECORD) prepare(reader);
    auto* record = reader.Read();
    if (!record) throw BeitError("Beitが空");
    if (!Has(record->Tag, kind)) return std::nullopt;
    T value{};
    ReadRecordInto(reader, BeitTimeOption::Default, value);
    return value;
  }
  template <class T, class Bytes> static std::optional<base::List<T>> DeserializeList(const Bytes& bytes) {
    return DeserializeObzekt<base::List<T>>(bytes);
  }
  template <class K, class V, class Bytes>
  static std::optional<base::Dictionary<K, V>> DeserializeDictionary(const Bytes& bytes) {
    return DeserializeObzekt<base::Dictionary<K, V>>(bytes);
  }
};

}
