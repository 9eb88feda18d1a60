#pragma once

// A text or a list can be absent: a player who never wrote an introduction has none, which is not the same as
// an empty one, and both the wire and the disk keep the difference. The code that reads them rarely cares, so
// both types here read as empty when absent and become present with the first thing that is put into them.

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include <fmt/format.h>

namespace base {

// A UTF-8 text that may be absent. Equality compares the characters, so absent equals "".
class Text : public std::string {
public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(const char* text) : std::string(text ? text : ""), present_(text != nullptr) {}
  Text(const char* text, std::size_t size) : std::string(text, size), present_(true) {}
  Text(std::string text) : std::string(std::move(text)), present_(true) {}
  Text(std::string_view text) : std::string(text), present_(true) {}
  template <class Iterator> Text(Iterator first, Iterator last) : std::string(first, last), present_(true) {}

  bool IsNull() const { return !present_ && empty(); }
  bool IsNullOrEmpty() const { return empty(); }
  const std::string& Str() const { return *this; }

private:
  bool present_ = false;
};

// A list that may be absent.
template <class T> class List : public std::vector<T> {
  using Base = std::vector<T>;

public:
  using value_type = T;

  List() = default;
  List(std::nullptr_t) {}
  List(std::initializer_list<T> items) : Base(items), present_(true) {}
  List(Base items) : Base(std::move(items)), present_(true) {}
  template <class Iterator>
    requires(!std::is_integral_v<Iterator>)
  List(Iterator first, Iterator last) : Base(first, last), present_(true) {}

  // A present list with room for `capacity` items.
  static List Empty(std::size_t capacity = 0) {
    List list;
    list.present_ = true;
    list.reserve(capacity);
    return list;
  }

  bool IsNull() const { return !present_ && Base::empty(); }

  void push_back(const T& item) { present_ = true, Base::push_back(item); }
  void push_back(T&& item) { present_ = true, Base::push_back(std::move(item)); }
  template <class... Args> decltype(auto) emplace_back(Args&&... args) {
    present_ = true;
    return Base::emplace_back(std::forward<Args>(args)...);
  }
  template <class... Args> auto insert(Args&&... args) {
    present_ = true;
    return Base::insert(std::forward<Args>(args)...);
  }
  void resize(std::size_t size) { present_ = true, Base::resize(size); }
  void clear() { present_ = true, Base::clear(); }

private:
  bool present_ = false;
};

}

template <> struct std::hash<base::Text> : std::hash<std::string> {};
template <> struct fmt::formatter<base::Text> : fmt::formatter<std::string_view> {
  template <class Context> auto format(const base::Text& text, Context& context) const {
    return fmt::formatter<std::string_view>::format(std::string_view(text), context);
  }
};
