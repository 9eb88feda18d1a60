/*
 * Turns the textual arguments of a script command into typed values. A value that starts with '%'
 * is first looked up whole in the pool; text additionally gets its "%{name}" parts replaced, while
 * numbers and booleans are parsed straight from the lookup's result. Assign uses T2V to fill a set
 * of members by their argument index. Unreadable values throw invalid_argument.
 */
#include "core/Script/Argument.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include <fmt/format.h>

#include "base/ParseNumber.h"
#include "base/Utf.h"

namespace Y4 {

namespace {

// Scripts may also write " +12 ", and "1,000.5" for what needn't be whole.
template <class Number> Number ReadNumber(const std::string& text) {
  std::string digits(base::Trim(text));
  // " +12 " becomes "12", but "+-5" keeps its plus, so that it doesn't turn into a plain -5.
  if (digits.starts_with('+') && !digits.starts_with("+-")) digits.erase(0, 1);
  if constexpr (std::is_floating_point_v<Number>) std::erase(digits, ',');
  auto number = base::ParseNumber<Number>(digits);
  // NaN and the infinities are refused even where the parser accepts them.
  if (!number || !std::isfinite(double(*number))) throw std::invalid_argument("数値として読めない: " + text);
  return *number;
}

}

base::Text ValuePool::Get(std::string_view name) const {
  auto found = Values.find(name);
  // The null text tells the callers that the name is unknown.
  return found == Values.end() ? base::Text() : base::Text(found->second);
}

Argument::Argument(const ValuePool* pool, base::List<ArgumentDefinition> args)
    : ValuePoolRef(pool), args_(std::move(args)) {
  for (int32_t index = 0; index < Count(); ++index) {
    const std::string& name = args_[std::size_t(index)].Name;
    // Unnamed arguments can be reached by index only, and may occur more than once.
    if (!name.empty() && !namedIndex_.emplace(name, index).second)
      throw std::invalid_argument("同じ名前の引数がある: " + name);
  }
}

base::Text Argument::GetRawValue(int32_t index) const {
  // The value as written, without a look into the pool.
  return Has(index) ? args_[std::size_t(index)].Value : base::Text();
}

std::string Argument::Required(int32_t index) const {
  if (!Has(index))
    throw std::out_of_range(fmt::format("引数 {} 個しかないのに {} 番目を要求した", Count(), index));
  return Lookup(args_[std::size_t(index)].Value);
}

base::Text Argument::AsString(int32_t index) const {
  // A missing argument gives null here, where the numeric getters throw. The looked-up value is
  // expanded as well, so a pool value may itself contain "%{name}".
  return Has(index) ? base::Text(ExpandInlineVars(Required(index))) : base::Text();
}

bool Argument::AsBool(int32_t index) const {
  auto text = Required(index), word = base::ToLower(base::Trim(text));
  if (word != "true" && word != "false") throw std::invalid_argument("真偽値として読めない: " + text);
  return word == "true";
}

int32_t Argument::AsInt(int32_t index) const { return ReadNumber<int32_t>(Required(index)); }
int64_t Argument::AsLong(int32_t index) const { return ReadNumber<int64_t>(Required(index)); }
float Argument::AsFloat(int32_t index) const { return ReadNumber<float>(Required(index)); }
double Argument::AsDouble(int32_t index) const { return ReadNumber<double>(Required(index)); }

std::string Argument::Lookup(const std::string& t) const {
  if (!ValuePoolRef || !t.starts_with('%')) return t;
  auto value = ValuePoolRef->Get(std::string_view(t).substr(1));
  // An unknown name isn't an error: the text stays as it is, percent sign included.
  if (value.IsNull()) return t;
  return value;
}

std::string Argument::ExpandInlineVars(std::string_view src) const {
  std::string text;
  // With "hp" as 30 in the pool, "HP %{ hp }/50" becomes "HP 30/50". Without a pool the loop is
  // skipped and the text returned unchanged.
  while (ValuePoolRef) {
    // If there is no "%{", the second search starts at npos and fails too, so one check covers
    // both.
    auto open = src.find("%{"), close = src.find('}', open);
    if (close == src.npos) break;
    auto name = base::Trim(src.substr(open + 2, close - open - 2));
    auto value = ValuePoolRef->Get(name);
    text.append(src.substr(0, open));
    if (value.IsNull()) {
      // An unknown name is written back, though without the spaces around it.
      text.append("%{").append(name) += '}';
    } else {
      text += value;
    }
    // Going on behind the brace means that inserted values aren't searched again, so a value that
    // names itself can't loop.
    src.remove_prefix(close + 1);
  }
  return text.append(src);
}

std::any Argument::T2V(std::type_index t, int32_t index, const ValueConvertionDelegaty& delegaty) const {
  if (t == typeid(base::Text)) return AsString(index);
  if (t == typeid(bool)) return AsBool(index);
  if (t == typeid(int32_t)) return AsInt(index);
  if (t == typeid(int64_t)) return AsLong(index);
  if (t == typeid(float)) return AsFloat(index);
  if (t == typeid(double)) return AsDouble(index);
  // Other types are left to the delegaty, which gets the expanded text; without one the result is
  // empty.
  return delegaty ? delegaty(t, AsString(index)) : std::any();
}

bool Argument::Assign(std::vector<Glass> members, const ValueConvertionDelegaty& delegaty) const {
  // In ascending order the first index past the arguments ends the loop, and the members from
  // there on keep what they had.
  std::ranges::sort(members, {}, &Glass::Index);
  for (auto& member : members) {
    if (member.Index >= Count()) break;
    member.Member(T2V(member.Type, member.Index, delegaty));
  }
  // True means that there were members, even if no argument reached them.
  return !members.empty();
}

}
