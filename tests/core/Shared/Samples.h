#pragma once

// Values of any type of the wire in which nothing is absent and no two numbers are alike, so that whatever
// gets lost or changes places on the way shows.

#include <string>
#include <tuple>

#include "core/Shared/Pack.h"

namespace VORN {

class Samples {
public:
  template <class T> T Make() {
    T value{};
    Fill(value);
    return value;
  }
  // The body of a request, or of a push.
  template <class Row> std::string Request(const Row& method) {
    return std::apply(method.Request, Make<typename Row::Arguments>());
  }

private:
  // A step that takes numbers through their forms of one to five bytes.
  int32_t Next() { return ++count_ * 97; }

  void Fill(Nil&) {}
  void Fill(bool& flag) { flag = true; }
  void Fill(Text& text) { text = "文" + std::to_string(Next()); }
  void Fill(Bytes& bytes) { bytes = Bytes(std::to_string(Next())); }
  void Fill(TimeSpan& span) { span.ticks = Next(); }
  void Fill(DateTime& time) { time = DateTime(2024, 5, 1) + Make<TimeSpan>(); }
  void Fill(DateTimeOffset& time) { time = DateTimeOffset(Make<DateTime>(), 9 * 60); }
  template <class T> void Fill(std::optional<T>& value) { value = Make<T>(); }
  template <class T> void Fill(List<T>& list) { list = {Make<T>(), Make<T>()}; }
  template <class K, class V, class Hash> void Fill(Dictionary<K, V, Hash>& map) { Fill(map[Make<K>()]); }
  template <class... T> void Fill(std::tuple<T...>& values) {
    std::apply([this](auto&... value) { (this->Fill(value), ...); }, values);
  }
  template <class T> void Fill(Ref<T>& record) {
    if constexpr (IsUnion<T>) {
      record = NextKind(typename T::Union{});
    } else {
      record = Make<T>();
    }
  }
  template <class T> void Fill(T& value) {
    if constexpr (base::HasMembers<T>) {
      base::ForEachMember<T>([&](auto member) {
        if constexpr (!std::same_as<decltype(member), base::Hole>) Fill(member.of(value));
      });
    } else {
      value = T(Next());
    }
  }
  template <class Base, class... Kinds> Ref<Base> NextKind(UnionKinds<Base, Kinds...>) {
    Ref<Base> kinds[] = {Make<Kinds>()...};
    return kinds[unions_++ % sizeof...(Kinds)];
  }

  int32_t count_ = 0;
  size_t unions_ = 0;
};

}
