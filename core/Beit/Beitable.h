#pragma once

// A class takes part in the record format by one line beside its member list:
//
//   struct Ticket {
//     int64_t Id = 0;
//     Text Name;
//     DateTime EndAt;
//     FIELDS(Id, Name, (EndAt, Local))
//     BEITABLE()
//   };
//
// It is stored as one named record a member: properties first, then fields, and only what the class itself
// lists. Members that are absent (a null text, list or pointer, an empty optional) leave no record and keep,
// when read, the value that the constructor gave them. A class that wants a form of its own implements
// IBeitable instead.
//
//   BEITABLE(.AllowMissing = true)    reads old data whose members the class no longer has
//
// | In C++                                        | Stored as                                       |
// |-----------------------------------------------|-------------------------------------------------|
// | numbers, bool, char16_t, Decimal, Guid, times | themselves                                      |
// | any enumeration                               | INT32                                           |
// | Text, std::string                             | STRING                                          |
// | List<T>                                       | LIST                                            |
// | std::vector<T>                                | ARRAY                                           |
// | List<uint8_t>, std::vector<uint8_t>           | ARRAY of BYTE; inside a collection BYTE_ARRAY   |
// | Dictionary<K, V>                              | DICTIONARY                                      |
// | a class                                       | a stream of its members' records                |
// | std::shared_ptr or std::optional of these     | what it holds                                   |

#include <concepts>
#include <memory>
#include <optional>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "base/Dictionary.h"
#include "base/Members.h"
#include "base/Text.h"
#include "core/Beit/BeitFormat.h"
#include "core/Beit/Bytes.h"

#define BEITABLE(...) static constexpr ::BeitLeader::BeitableAttribute BeitableAttr{__VA_ARGS__};

namespace BeitLeader {

class BeitReader;
class BeitWriter;

struct BeitableAttribute {
  std::string_view Name{};
  // Skip stored members that the class no longer has, instead of failing.
  bool AllowMissing = false;
  // For members that don't say themselves how their times are handed back.
  BeitTimeOption BeitTime = BeitTimeOption::UTC;
};

// A number for a member. Records find their members by name and don't look at it.
struct IndexAttribute {
  int32_t Index = 0;
};

// An object without members, for where only the form Serializable is meant.
struct SerializableClass {
  BEITABLE()
};

// A class that writes and reads its records itself, in whatever order it likes.
class IBeitable {
public:
  virtual ~IBeitable() = default;
  virtual void LeaderToBeit(BeitWriter& writer) const = 0;
  virtual void BeitToLeader(BeitReader& reader) = 0;
};

template <class T>
concept WritesItself = std::derived_from<T, IBeitable>;
template <class T>
concept Beitable = WritesItself<T> ||
                   requires { requires std::same_as<decltype(T::BeitableAttr), const BeitableAttribute>; };

// Called just before an object is written (so it changes mutable members only), and just after it has been
// read. A member of another object gets no AfterDebeit.
template <class T>
concept IBeforeBeitHandler = requires(const T& object) { object.BeforeBeit(); };
template <class T>
concept IAfterDebeitHandler = requires(T& object) { object.AfterDebeit(); };

// Types that hold another one or nothing.
template <class T> struct Holder : std::false_type {};
template <class T> struct Holder<std::shared_ptr<T>> : std::true_type {};
template <class T> struct Holder<std::optional<T>> : std::true_type {};

template <class T> struct DictionaryOf : std::false_type {};
template <class K, class V, class H> struct DictionaryOf<base::Dictionary<K, V, H>> : std::true_type {};
template <class T> struct ListOf : std::false_type {};
template <class T> struct ListOf<base::List<T>> : std::true_type {};
template <class T> struct ArrayOf : std::false_type {};
template <class T> struct ArrayOf<std::vector<T>> : std::true_type {};

template <class T>
concept Sequence = ListOf<T>::value || ArrayOf<T>::value;
template <class T>
concept ByteList = std::same_as<T, base::List<uint8_t>> || std::same_as<T, std::vector<uint8_t>>;
template <class T>
concept Characters = std::convertible_to<const T&, std::string_view>;

class TypeMapper {
public:
  // The form in which a T is stored. A type that has none doesn't compile.
  template <class T> static consteval TypeKey ToTypeKey() {
    constexpr int plain = Find<T>(static_cast<PlainTypes*>(nullptr));
    if constexpr (plain >= 0) {
      return TypeKey(plain);
    } else if constexpr (Characters<T>) {
      return TypeKey::STRING;
    } else if constexpr (ByteList<T>) {
      return TypeKey::BYTE_ARRAY;
    } else if constexpr (std::same_as<T, BeitWriter> || std::same_as<T, BeitReader>) {
      return TypeKey::BEIT;
    } else if constexpr (Beitable<T>) {
      return TypeKey::Serializable;
    } else if constexpr (std::is_enum_v<T> && sizeof(T) <= 4) {
      return TypeKey::INT32;
    } else if constexpr (DictionaryOf<T>::value) {
      return TypeKey::Dictionary;
    } else if constexpr (ListOf<T>::value) {
      return TypeKey::List;
    } else if constexpr (ArrayOf<T>::value) {
      return TypeKey::Array;
    } else {
      static_assert(Holder<T>::value, "なにそれこわい: no form for this type; a class needs BEITABLE()");
      return ToTypeKey<std::remove_cvref_t<decltype(*std::declval<T>())>>();
    }
  }

private:
  // In the order of TypeKey.
  using PlainTypes = std::tuple<bool, uint8_t, base::List<uint8_t>, int8_t, float, double, int16_t, uint16_t,
                                int32_t, uint32_t, int64_t, uint64_t, char16_t, base::Text, Decimal, Guid,
                                base::TimeSpan, base::DateTime>;

  template <class T, class... Types> static consteval int Find(std::tuple<Types...>*) {
    int at = 0;
    return ((std::same_as<T, Types> || (++at, false)) || ...) ? at : -1;
  }
};

}
