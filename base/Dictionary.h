#pragma once

#include <cstddef>
#include <initializer_list>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace base {

// A map that keeps the order in which keys came in, since that order reaches files, the wire and the screen.
// Like Text and List it may be absent. References to values live until the next insertion or removal.
template <class K, class V, class Hash = std::hash<K>> class Dictionary {
public:
  using key_type = K;
  using mapped_type = V;
  using value_type = std::pair<K, V>;

  Dictionary() = default;
  Dictionary(std::nullptr_t) {}
  Dictionary(std::initializer_list<value_type> items) : present_(true) {
    for (auto& item : items) (*this)[item.first] = item.second;
  }
  static Dictionary Empty() {
    Dictionary map;
    map.present_ = true;
    return map;
  }

  bool IsNull() const { return !present_; }
  bool empty() const { return items_.empty(); }
  std::size_t size() const { return items_.size(); }
  // Keys must not be changed through the iterators.
  auto begin() { return items_.begin(); }
  auto end() { return items_.end(); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

  bool Contains(const K& key) const { return places_.contains(key); }
  V* Find(const K& key) {
    auto place = places_.find(key);
    return place == places_.end() ? nullptr : &items_[place->second].second;
  }
  const V* Find(const K& key) const { return const_cast<Dictionary*>(this)->Find(key); }
  V& At(const K& key) {
    if (V* value = Find(key)) return *value;
    throw std::out_of_range("The dictionary has no such key");
  }
  const V& At(const K& key) const { return const_cast<Dictionary*>(this)->At(key); }

  V& operator[](const K& key) {
    present_ = true;
    auto [place, isNew] = places_.try_emplace(key, items_.size());
    if (isNew) items_.emplace_back(key, V{});
    return items_[place->second].second;
  }
  // Returns false, and changes nothing, when the key is there already.
  bool Add(const K& key, V value) {
    if (Contains(key)) return false;
    (*this)[key] = std::move(value);
    return true;
  }
  bool Remove(const K& key) {
    auto place = places_.find(key);
    if (place == places_.end()) return false;
    std::size_t at = place->second;
    places_.erase(place);
    items_.erase(items_.begin() + std::ptrdiff_t(at));
    for (std::size_t i = at; i < items_.size(); ++i) places_[items_[i].first] = i;
    return true;
  }
  void Clear() { present_ = true, items_.clear(), places_.clear(); }

  friend bool operator==(const Dictionary& a, const Dictionary& b) { return a.items_ == b.items_; }

private:
  std::vector<value_type> items_;
  std::unordered_map<K, std::size_t, Hash> places_;
  bool present_ = false;
};

}
