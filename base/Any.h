#pragma once

#include <any>
#include <utility>

namespace base {

// Any one value, for data handed from scene to scene. Asking for another type finds nothing.
class Any {
public:
  Any() = default;
  template <class T>
    requires(!std::is_same_v<std::decay_t<T>, Any>)
  Any(T&& value) : value_(std::forward<T>(value)) {}

  bool IsEmpty() const { return !value_.has_value(); }
  template <class T> const T* As() const { return std::any_cast<T>(&value_); }
  template <class T> T* As() { return std::any_cast<T>(&value_); }

private:
  std::any value_;
};

}
