#pragma once

// What records are made of beyond the types of base/: blocks of bytes, the empty reply, and unions.

#include <concepts>
#include <string_view>

#include "base/Dictionary.h"
#include "base/Enum.h"
#include "base/Macros.h"
#include "base/Members.h"
#include "base/Text.h"
#include "base/Time.h"

namespace VORN {

using base::DateTime;
using base::DateTimeOffset;
using base::Dictionary;
using base::List;
using base::Text;
using base::TimeSpan;

// A block of bytes that may be absent. Being a string, it goes wherever packed bodies go.
class Bytes : public base::Text {
public:
  using Text::Text;
};

// No value at all: what a method without arguments is sent and what one without a result answers.
struct Nil {
  bool operator==(const Nil&) const = default;
};

// A base whose records travel with their kind. The kinds are numbered in the order in which they are named,
// at the base, after a forward declaration:
//
//   struct ChatMessageBase {
//     virtual ~ChatMessageBase() = default;
//     UNION(ChatMessageBase, ChatTextMessage, ChatStampMessage)
//   };
template <class BaseType, class... KindTypes> struct UnionKinds {
  using Base = BaseType;
};

#define UNION(Base, ...)                                                                                     \
  using Union = ::VORN::UnionKinds<Base, __VA_ARGS__>;                                                       \
  static constexpr std::string_view UnionName = #Base;

// True for the base only: a kind inherits the list, but by itself it is a plain record.
template <class T>
concept IsUnion = requires { typename T::Union; } && std::same_as<typename T::Union::Base, T>;

}
