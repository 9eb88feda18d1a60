#pragma once

// Arrays, lists and dictionaries that have been found but not yet decoded. Their items are taken in order,
// once each: all at once, one by one, or in a loop that decodes an item a turn:
//
//   for (Row& row : reader.ReadList().GetEnumerator<Row>()) …
//
// One by one, Next counts an item and Read takes it, in either order:
//
//   while (rows.Next()) Use(rows.Read<Row>());
//
// What was taken is gone: after a few items were read, or a loop was left early, ToList returns the others.

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "base/Dictionary.h"
#include "core/Beit/BeitReader.h"
#include "core/Beit/IDumpable.h"
#include "core/Beit/WeakEnumerator.h"

namespace BeitLeader {

// Decodes one item in the caller's own way. The reader holds that item alone, as it is stored: an array's
// begins with its value, a list's with its size.
template <class T> using DebeitDelegate = std::function<T(BeitReader&)>;

// What the three have in common: a place among the items.
class ItemReader : public IDumpable {
public:
  // Counts an item; false when all are counted.
  bool Next() {
    if (index_ >= length_) return false;
    ++index_;
    return true;
  }
  // Back to the first item.
  void Reset();

  int32_t Length() const { return length_; }
  // The header of the collection's record.
  const ::BeitLeader::RecordInfo& RecordInfo() const { return header_; }
  std::shared_ptr<DumpObzekt> Dump() const override { return nullptr; }

protected:
  // `smallest` is what an item takes at least, so that a count can't promise more than the bytes hold.
  ItemReader(BeitReader& parent, int32_t offset, int32_t length, int32_t smallest, BeitTimeOption time);

  // Lets `decode` read the next value, then steps behind it, however much of it was read.
  template <class Decode> auto Take(TypeKey type, bool hasSize, const Decode& decode) {
    struct Step {
      BeitReader& reader;
      int32_t end;
      ~Step() { reader.SetOffset(end); }
    } step{reader_, hasSize ? reader_.EnterItem() : reader_.offset_ + reader_.Measure(type)};
    return decode(reader_);
  }
  template <class T> void Take(TypeKey type, bool hasSize, T& value) {
    Take(type, hasSize, [&](BeitReader& reader) { ReadInto(reader, type, time_, value); });
  }
  // The next item as a reader of its own.
  BeitReader TakeUndecoded(TypeKey type, bool hasSize);
  // All that is left, as items of `size` bytes.
  const uint8_t* TakeRaw(size_t size);

  // A loop that calls `read` for each item. `items` points to the collection, and owns it if nobody else
  // does.
  template <class T, class Pointer, class Read> static WeakEnumerator<T> Loop(Pointer items, Read read) {
    auto next = [items, read]() -> std::optional<T> {
      if (!items->Next()) return std::nullopt;
      return read(*items);
    };
    return WeakEnumerator<T>(next, [items] { items->Reset(); });
  }

  BeitReader reader_;
  ::BeitLeader::RecordInfo header_;
  int32_t firstOffset_;
  int32_t length_;
  int32_t index_ = 0;
  BeitTimeOption time_;
};

// The values of an array lie back to back, those of a list have their sizes in front.
class SequenceReader : public ItemReader {
public:
  // The next item.
  template <class T = BeitValue> T Read() {
    T value{};
    Take(header_.Type, hasSizes_, value);
    return value;
  }
  // Lets `look` read what it likes of the next item's value.
  template <std::invocable<BeitReader&> Look> auto Read(const Look& look) {
    return Take(header_.Type, hasSizes_, look);
  }

  // All items that are left.
  template <class T> base::List<T> ToList() { return DangerousRead<base::List<T>>(); }
  template <class T> std::vector<T> ToArray() { return DangerousRead<std::vector<T>>(); }
  template <class Values> Values DangerousRead();

  template <class T> WeakEnumerator<T> GetEnumerator() & { return Loop<T>(this, ReadItem<T>); }
  template <class T> WeakEnumerator<T> GetEnumerator() && { return Loop<T>(Kept(), ReadItem<T>); }
  // With a decoder, T may be any type, also one that records don't know.
  template <class T> WeakEnumerator<T> GetEnumerator(DebeitDelegate<T> delegaty) & {
    return Loop<T>(this, ReadItemBy(std::move(delegaty)));
  }
  template <class T> WeakEnumerator<T> GetEnumerator(DebeitDelegate<T> delegaty) && {
    return Loop<T>(Kept(), ReadItemBy(std::move(delegaty)));
  }

protected:
  SequenceReader(BeitReader& parent, bool hasSizes, BeitTimeOption time);

private:
  // For a loop that outlives this reader.
  std::shared_ptr<SequenceReader> Kept() const { return std::make_shared<SequenceReader>(*this); }

  template <class T> static T ReadItem(SequenceReader& items) { return items.Read<T>(); }
  template <class T> static auto ReadItemBy(DebeitDelegate<T> delegaty) {
    return [delegaty = std::move(delegaty)](SequenceReader& items) {
      BeitReader item = items.TakeUndecoded(items.header_.Type, items.hasSizes_);
      return delegaty(item);
    };
  }

  bool hasSizes_;
};

// Each is made over the record that `parent` has just found.
class ArrayReader : public SequenceReader {
public:
  ArrayReader(BeitReader& parent, BeitTimeOption time) : SequenceReader(parent, false, time) {}

  // The next item, taken to be of that form; and the same for a dump.
  BeitValue ReadValue(TypeKey type);
  std::shared_ptr<DumpObzekt> DumpValue(TypeKey type);
};

class ListReader : public SequenceReader {
public:
  ListReader(BeitReader& parent, BeitTimeOption time) : SequenceReader(parent, true, time) {}
};

class DictionaryReader : public ItemReader {
public:
  DictionaryReader(BeitReader& parent, BeitTimeOption time);

  int32_t Count() const { return length_; }

  // The next pair.
  template <class K = BeitValue, class V = BeitValue> std::pair<K, V> Read() {
    std::pair<K, V> pair;
    Take(header_.DictionaryInfo.KeyType, true, pair.first);
    Take(header_.DictionaryInfo.ValueType, true, pair.second);
    return pair;
  }
  // Calls action(key, value) for all pairs that are left.
  template <class K = BeitValue, class V = BeitValue, class Action> void Read(const Action& action) {
    while (Next()) {
      auto [key, value] = Read<K, V>();
      action(std::move(key), std::move(value));
    }
  }

  // All pairs that are left. A key that comes twice is an error.
  template <class K, class V> base::Dictionary<K, V> ToDictionary() {
    return DangerousRead<base::Dictionary<K, V>>();
  }
  template <class Map> Map DangerousRead() {
    using K = typename Map::key_type;
    using V = typename Map::mapped_type;
    Map map = Map::Empty();
    Read<K, V>([&](K&& key, V&& value) {
      if (!map.Add(key, std::move(value))) FailDuplicate();
    });
    return map;
  }

  template <class K, class V> WeakEnumerator<std::pair<K, V>> GetEnumerator() & {
    return Loop<std::pair<K, V>>(this, ReadPair<K, V>);
  }
  template <class K, class V> WeakEnumerator<std::pair<K, V>> GetEnumerator() && {
    return Loop<std::pair<K, V>>(std::make_shared<DictionaryReader>(*this), ReadPair<K, V>);
  }

private:
  template <class K, class V> static std::pair<K, V> ReadPair(DictionaryReader& pairs) {
    return pairs.Read<K, V>();
  }
  [[noreturn]] static void FailDuplicate();
};

template <class Values> Values SequenceReader::DangerousRead() {
  using T = typename Values::value_type;
  Values values;
  TypeKey type = header_.Type;
  if constexpr (RawValue<T> && !std::same_as<T, bool>) {
    if (!hasSizes_ && type == TypeMapper::ToTypeKey<T>()) {
      // An array of numbers lies in the bytes as it lies in memory.
      size_t count = size_t(length_ - index_);
      auto* numbers = TakeRaw(sizeof(T));
      values.resize(count);
      if (count > 0) std::memcpy(values.data(), numbers, count * sizeof(T));
      return values;
    }
  }
  values.clear(); // which makes an absent list an empty one
  values.reserve(size_t(length_ - index_));
  while (Next()) {
    if constexpr (std::same_as<T, bool>) {
      values.push_back(Read<bool>());
    } else {
      Take(type, hasSizes_, values.emplace_back());
    }
  }
  return values;
}

}
