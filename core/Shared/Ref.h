#pragma once

// Any record inside another one, or inside a list, may be missing: the wire has nil for it, and a message has
// no gift, a card no owner. So records hold each other through Ref<T>. It reads like a pointer and shares
// like one, since caches and screens look at the same record, but nobody has to ask before reading: `->` on
// an absent record throws, which ends the one handler that needed it and not the program.
//
//   HeaderInfo header{.GemInfo = GemInfo{.BalancePoint = 300}};   // a record by value becomes a shared one
//   header.GemInfo->BalancePoint                                  // 300
//   header.UserInfo->Name                                         // throws AbsentRecord
//   if (header.UserInfo) …                                        // for whoever can do without

#include <concepts>
#include <cstddef>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace VORN {

class AbsentRecord : public std::runtime_error {
public:
  explicit AbsentRecord(const std::type_info& type);
};

template <class T> class Ref {
public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
    requires std::derived_from<std::remove_cvref_t<U>, T>
  Ref(U&& record) : record_(std::make_shared<std::remove_cvref_t<U>>(std::forward<U>(record))) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(std::shared_ptr<U> record) : record_(std::move(record)) {}
  template <class U>
    requires(std::convertible_to<U*, T*> && !std::same_as<U, T>)
  Ref(const Ref<U>& other) : record_(other.record_) {}

  explicit operator bool() const { return record_ != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!record_) throw AbsentRecord(typeid(T));
    return *record_;
  }
  // The record as one of its kinds, or null if it is another or absent.
  template <class Kind> Kind* As() const { return dynamic_cast<Kind*>(record_.get()); }

  // The same record, not an equal one.
  friend bool operator==(const Ref&, const Ref&) = default;

private:
  template <class U> friend class Ref;
  std::shared_ptr<T> record_;
};

}
