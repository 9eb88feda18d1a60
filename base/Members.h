#pragma once

// Whatever travels, to the server, to disk or out of a text file, is described once, beside its members:
//
//   struct Ticket {
//     int64_t Id = 0;
//     Text Name;
//     DateTime EndAt;
//     FIELDS(Id, Name, (EndAt, Local), _)
//   };
//
// The record format, the wire, settings files, templates and tests all read this one list. A member's
// position is its key on the wire; `_` is a key that nobody uses; a pair names how a stored time is handed
// back. A class that extends another says BASE(Other): the other's members come first. PROPERTIES lists the
// members that the record format marks as properties; they come before the fields.

#include <concepts>
#include <cstdint>
#include <string_view>
#include <type_traits>
#include <utility>

#include "base/Macros.h"

namespace base {

enum class MemberKind : uint8_t { Property, Field };

// How a stored time is handed back. Default leaves it to the class, and the class to UTC.
enum class TimeOption : int32_t { Default = 0, UTC = 1, Local = 2, SystemDefault = 1 };

template <class OwnerType, class ValueType> struct Member {
  using Owner = OwnerType;
  using Type = ValueType;

  std::string_view name;
  ValueType OwnerType::* pointer;
  MemberKind kind;
  TimeOption time;

  ValueType& of(OwnerType& owner) const { return owner.*pointer; }
  const ValueType& of(const OwnerType& owner) const { return owner.*pointer; }
};

template <class Owner, class Type>
constexpr Member<Owner, Type> MakeMember(std::string_view name, Type Owner::* pointer, MemberKind kind,
                                         TimeOption time) {
  return {name, pointer, kind, time};
}

// Stands for an unused key when a visitor walks the list.
struct Hole {};

struct IgnoreMembers {
  constexpr void operator()(auto&&) const {}
};

template <class T>
concept HasProperties = requires { T::template VisitProperties<T>(IgnoreMembers{}); };
template <class T>
concept HasFields = requires { T::template VisitFields<T>(IgnoreMembers{}); };
template <class T>
concept HasBase = requires { typename T::ListedBase; } && !std::same_as<typename T::ListedBase, T>;
template <class T>
concept HasMembers = HasProperties<T> || HasFields<T> || HasBase<T>;

// Calls visit(Member) or visit(Hole) for the members that T itself lists: properties, then fields. A list
// that T only inherits names members of its base, by which it is told apart; those are the base's to visit.
template <HasMembers T, class Visitor> constexpr void ForEachOwnMember(Visitor&& visit) {
  auto walk = [&](auto&& list) {
    bool isOwn = false;
    list([&](auto member) {
      if constexpr (!std::same_as<decltype(member), Hole>)
        isOwn |= std::same_as<typename decltype(member)::Owner, T>;
    });
    if (!isOwn) return;
    list([&](auto member) {
      if constexpr (std::same_as<decltype(member), Hole>) {
        visit(member);
      } else if constexpr (std::same_as<typename decltype(member)::Owner, T>) {
        visit(member);
      }
    });
  };
  if constexpr (HasProperties<T>) walk([](auto&& each) { T::template VisitProperties<T>(each); });
  if constexpr (HasFields<T>) walk([](auto&& each) { T::template VisitFields<T>(each); });
}

// The same for all members, those of the bases first. The n-th call is wire key n.
template <HasMembers T, class Visitor> constexpr void ForEachMember(Visitor&& visit) {
  if constexpr (HasBase<T>) ForEachMember<typename T::ListedBase>(visit);
  ForEachOwnMember<T>(visit);
}

// The number of wire keys, holes included.
template <HasMembers T> constexpr int MemberCount() {
  int count = 0;
  ForEachMember<T>([&](auto) { ++count; });
  return count;
}

}

#define BASE(Other) using ListedBase = Other;
#define PROPERTIES(...) VORN_MEMBER_LIST(VisitProperties, Property, __VA_ARGS__)
#define FIELDS(...) VORN_MEMBER_LIST(VisitFields, Field, __VA_ARGS__)

#define VORN_MEMBER_LIST(function, kind, ...)                                                                \
  template <class Self, class Visitor> static constexpr void function([[maybe_unused]] Visitor&& visit) {    \
    VORN_EACH_WITH(VORN_MEMBER, kind, __VA_ARGS__)                                                           \
  }
#define VORN_MEMBER(kind, item) VORN_CAT(VORN_MEMBER_, VORN_IS_PAREN(item))(kind, item)
#define VORN_MEMBER_0(kind, item)                                                                            \
  VORN_CAT(VORN_MEMBER_PLAIN_, VORN_SECOND(VORN_CAT(VORN_HOLE, item)))(kind, item)
#define VORN_MEMBER_1(kind, item) VORN_MEMBER_TIMED(kind, VORN_BARE item)
#define VORN_MEMBER_TIMED(kind, ...) VORN_MEMBER_TIMED_(kind, __VA_ARGS__)
#define VORN_MEMBER_TIMED_(kind, name, option)                                                               \
  visit(::base::MakeMember(#name, &Self::name, ::base::MemberKind::kind, ::base::TimeOption::option));
#define VORN_HOLE_ ~, 1
#define VORN_MEMBER_PLAIN_0(kind, name)                                                                      \
  visit(::base::MakeMember(#name, &Self::name, ::base::MemberKind::kind, ::base::TimeOption::Default));
#define VORN_MEMBER_PLAIN_1(kind, name) visit(::base::Hole{});
