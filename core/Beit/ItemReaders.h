#pragma once

// Arrays, lists and dictionaries that have been found but not yet decoded. Their items are taken in order,
// once each: all at once, one by one, or in a loop that decodes an item a turn:
//
//   for (Row& row : reader.ReadList().GetEnumerator<Row>()) …
//
// What was taken is gone: after a few items were read, or a loop was left early, ToList returns the others.

#include <concepts>
#include <cstdint>
#include <functional>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

#include "base/Dictionary.h"
#include "core/Beit/BeitReader.h"

namespace BeitLeader {

// A loop that asks for its next item when it gets there.
template <class T> class WeakEnumerator {
public:
  struct Iterator {
    using value_type = T;
    using difference_type = std::ptrdiff_t;

    WeakEnumerator* loop;

    T& operator*() const { return *loop->current_; }
    Iterator& operator++() { return loop->MoveNext(), *this; }
    void operator++(int) { loop->MoveNext(); }
    bool operator==(std::default_sentinel_t) const { return !loop->current_; }
  };

  explicit WeakEnumerator(std::function<std::optional<T>()> next) : next_(std::move(next)) {}
  Iterator begin() { return MoveNext(), Iterator{this}; }
  std::default_sentinel_t end() const { return {}; }

private:
  void MoveNext() { current_ = next_(); }

  std::function<std::optional<T>()> next_;
  std::optional<T> current_;
};

// What the three have in common: a place among the items.
class ItemReader {
public:
  // Whether an item is left.
  bool Next() const { return index_ < length_; }
  int32_t Length() const { return length_; }
  // The header of the collection's record.
  const ::BeitLeader::RecordInfo& RecordInfo() const { return reader_.info_; }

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
  // Fails behind the last item.
  void Count();
  // All that is left, as items of `size` bytes.
  const uint8_t* TakeRaw(size_t size);

  BeitReader reader_;
  int32_t length_;
  int32_t index_ = 0;
  BeitTimeOption time_;
};

// The values of an array lie back to back, those of a list have their sizes in front.
class SequenceReader : public ItemReader {
public:
  // The next item. A decoder of the caller's gets a reader that stands at the item's value.
  template <class T = BeitValue> T Read() {
    T value{};
    Count();
    Take(RecordInfo().Type, hasSizes_, value);
    return value;
  }
  template <std::invocable<BeitReader&> Decode> auto Read(const Decode& decode) {
    Count();
    return Take(RecordInfo().Type, hasSizes_, decode);
  }

  // All items that are left.
  template <class T> base::List<T> ToList() { return ReadRest<base::List<T>>(); }
  template <class T> std::vector<T> ToArray() { return ReadRest<std::vector<T>>(); }
  template <class Values> Values ReadRest();

  template <class T> WeakEnumerator<T> GetEnumerator(std::function<T(BeitReader&)> decode = nullptr) & {
    return WeakEnumerator<T>([this, decode] { return ReadNext(decode); });
  }
  template <class T> WeakEnumerator<T> GetEnumerator(std::function<T(BeitReader&)> decode = nullptr) && {
    return WeakEnumerator<T>([items = *this, decode]() mutable { return items.ReadNext(decode); });
  }

protected:
  SequenceReader(BeitReader& parent, bool hasSizes, BeitTimeOption time);

private:
  template <class T> std::optional<T> ReadNext(const std::function<T(BeitReader&)>& decode) {
    if (!Next()) return std::nullopt;
    return decode ? Read(decode) : Read<T>();
  }

  bool hasSizes_;
};

// Each is made over the record that `parent` has just found.
class ArrayReader : public SequenceReader {
public:
  ArrayReader(BeitReader& parent, BeitTimeOption time) : SequenceReader(parent, false, time) {}
};

class ListReader : public SequenceReader {
public:
  ListReader(BeitReader& parent, BeitTimeOption time) : SequenceReader(parent, true, time) {}
};

class DictionaryReader : public ItemReader {
public:
  DictionaryReader(BeitReader& parent, BeitTimeOption time);

  // The next pair.
  template <class K = BeitValue, class V = BeitValue> std::pair<K, V> Read() {
    std::pair<K, V> pair;
    Count();
    Take(RecordInfo().DictionaryInfo.KeyType, true, pair.first);
    Take(RecordInfo().DictionaryInfo.ValueType, true, pair.second);
    return pair;
  }

  // All pairs that are left. A key that comes twice is an error.
  template <class K, class V> base::Dictionary<K, V> ToDictionary() {
    return ReadRest<base::Dictionary<K, V>>();
  }
  template <class Map> Map ReadRest() {
    Map map = Map::Empty();
    while (Next()) {
      auto [key, value] = Read<typename Map::key_type, typename Map::mapped_type>();
      if (!map.Add(key, std::move(value))) FailDuplicate();
    }
    return map;
  }

  template <class K, class V> WeakEnumerator<std::pair<K, V>> GetEnumerator() & {
    return WeakEnumerator<std::pair<K, V>>([this] { return ReadNext<K, V>(); });
  }
  template <class K, class V> WeakEnumerator<std::pair<K, V>> GetEnumerator() && {
    return WeakEnumerator<std::pair<K, V>>([pairs = *this]() mutable { return pairs.ReadNext<K, V>(); });
  }

private:
  template <class K, class V> std::optional<std::pair<K, V>> ReadNext() {
    if (!Next()) return std::nullopt;
    return Read<K, V>();
  }
  [[noreturn]] static void FailDuplicate();
};

template <class Values> Values SequenceReader::ReadRest() {
  using T = typename Values::value_type;
  Values values;
  TypeKey type = RecordInfo().Type;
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
      ++index_;
      Take(type, hasSizes_, values.emplace_back());
    }
  }
  return values;
}

}
