#pragma once

// A stored list of objects that is used where it lies: opening it only notes where each object begins, and an
// object is built when somebody first asks for it. Once built it stays, at the same address, as long as the
// list. Any number of threads may ask at once.
//
//   auto items = LazyList<Item>::Open(std::move(bytes), true);
//   auto ids = items->Column(&Item::id);
//   const Item& third = (*items)[2];

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "core/Beit/Beit.h"

namespace BeitLeader {

template <class T> class LazyList {
public:
  // Takes over bytes that begin with a list record; nothing when they don't. `allowMissing`: objects may hold
  // members that T no longer has.
  static std::optional<LazyList> Open(base::List<uint8_t> bytes, bool allowMissing) {
    LazyList list(std::move(bytes), allowMissing);
    auto* record = list.reader_.Read();
    if (!record || !Has(record->Tag, Tag::LIST)) return std::nullopt;
    list.Find(list.reader_.ReadList());
    return list;
  }
  LazyList(LazyList&&) = default;
  LazyList& operator=(LazyList&& other) {
    std::swap(bytes_, other.bytes_), std::swap(reader_, other.reader_);
    std::swap(places_, other.places_), std::swap(built_, other.built_);
    return *this;
  }
  ~LazyList() {
    for (size_t i = 0; built_ && i < size(); ++i) delete built_[i].load(std::memory_order_relaxed);
  }

  size_t size() const { return places_.size(); }
  const T& operator[](size_t at) const {
    auto* object = built_[at].load(std::memory_order_acquire);
    return object ? *object : Build(at);
  }

  // One member of all objects, read without building any.
  template <class V> std::vector<V> Column(V T::* column) const;

private:
  LazyList(base::List<uint8_t> bytes, bool allowMissing) : bytes_(std::move(bytes)), reader_(bytes_) {
    reader_.AllowMissingField(allowMissing);
  }

  void Find(ListReader items) {
    if (items.Length() > 0) ExpectType(TypeKey::Serializable, items.RecordInfo().Type);
    places_.reserve(size_t(items.Length()));
    while (items.Next()) {
      items.Read([&](BeitReader& reader) {
        reader.ReadStructre();
        places_.push_back(reader.Offset());
      });
    }
    built_ = std::make_unique<std::atomic<const T*>[]>(size());
  }
  BeitReader At(size_t at) const {
    BeitReader reader = reader_;
    reader.SetOffset(places_[at]);
    return reader;
  }
  const T& Build(size_t at) const {
    auto made = std::make_unique<T>();
    At(at).ReadClass(*made);
    const T* first = nullptr;
    // Another thread may have been quicker; then its object is the one.
    if (!built_[at].compare_exchange_strong(first, made.get(), std::memory_order_acq_rel)) return *first;
    return *made.release();
  }

  base::List<uint8_t> bytes_;
  BeitReader reader_;
  std::vector<int32_t> places_;
  std::unique_ptr<std::atomic<const T*>[]> built_;
};

template <class T> template <class V> std::vector<V> LazyList<T>::Column(V T::* column) const {
  const BeitableAttribute& options = *reader_.DefaultBeitableAttr;
  std::string_view name;
  BeitTimeOption time = options.BeitTime;
  base::ForEachMember<T>([&](auto member) {
    if constexpr (requires { member.pointer == column; }) {
      if (member.pointer != column) return;
      name = member.name;
      if (member.time != BeitTimeOption::Default) time = member.time;
    }
  });
  std::vector<V> values;
  values.reserve(size());
  for (size_t i = 0; i < size(); ++i) {
    BeitReader records = At(i).ReadStructre();
    auto* record = records.Read();
    while (record && record->Name != name) record = records.Read();
    if (record) {
      ReadMember(records, options, time, values.emplace_back());
    } else {
      values.push_back(T().*column);
    }
  }
  return values;
}

}
