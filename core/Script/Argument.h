#pragma once

// The arguments of one command, read by position. A value "%name" stands for that variable, and texts may
// hold "%{name}". Numbers and flags that are missing or can't be read throw, which ends the script.
//
// A record can take them all at once when it names its members' positions:
//
//   struct Move {
//     base::Text who;
//     float x = 0;
//     void VisitArguments(auto&& visit) { visit(ArgumentAttribute{0}, who), visit(ArgumentAttribute{1}, x); }
//   };

#include <any>
#include <functional>
#include <map>
#include <typeindex>

#include "core/Script/ObzektCode.h"

namespace Y4 {

struct ValuePool {
  void Set(const std::string& name, const std::string& val) { Values[name] = val; }
  // Absent for a variable that isn't set.
  base::Text Get(std::string_view name) const;

  std::map<std::string, std::string, std::less<>> Values;
};

struct ArgumentAttribute {
  int32_t Index = 0;
  bool Optional = false;
};

// Makes a value of a type that T2V doesn't know.
using ValueConvertionDelegaty = std::function<std::any(std::type_index type, const base::Text& value)>;

class Argument {
public:
  // Throws std::invalid_argument when two arguments have the same name. `pool` may be null.
  Argument(const ValuePool* pool, base::List<ArgumentDefinition> args);

  int32_t Count() const { return int32_t(args_.size()); }
  const std::map<std::string, int32_t>& NamedArguments() const { return namedIndex_; }

  // Both are absent beyond the last argument.
  base::Text GetRawValue(int32_t index) const;
  base::Text AsString(int32_t index) const;
  bool AsBool(int32_t index) const;
  int32_t AsInt(int32_t index) const;
  int64_t AsLong(int32_t index) const;
  float AsFloat(int32_t index) const;
  double AsDouble(int32_t index) const;

  std::string Lookup(const std::string& t) const;
  std::string ExpandInlineVars(std::string_view src) const;

  // Empty for an unknown type without a converter.
  std::any T2V(std::type_index t, int32_t index, const ValueConvertionDelegaty& delegaty) const;
  // False for a record that names no positions.
  template <class Record>
  bool MapToObzektByIndex(Record& obzekt, const ValueConvertionDelegaty& delegaty = nullptr) const {
    std::vector<Glass> members;
    auto collect = [&]<class T>(ArgumentAttribute attribute, T& member) {
      members.push_back({attribute.Index, typeid(T), [&member](const std::any& value) {
                           member = value.has_value() ? std::any_cast<T>(value) : T{};
                         }});
    };
    if constexpr (requires { obzekt.VisitArguments(collect); }) obzekt.VisitArguments(collect);
    return Assign(std::move(members), delegaty);
  }

  const ValuePool* ValuePoolRef;

private:
  struct Glass {
    int32_t Index;
    std::type_index Type;
    std::function<void(const std::any&)> Member;
  };

  bool Has(int32_t index) const { return index >= 0 && index < Count(); }
  // The value of an argument that must be there, its variable looked up.
  std::string Required(int32_t index) const;
  bool Assign(std::vector<Glass> members, const ValueConvertionDelegaty& delegaty) const;

  base::List<ArgumentDefinition> args_;
  std::map<std::string, int32_t> namedIndex_;
};

}
