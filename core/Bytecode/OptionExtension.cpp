#include "core/Bytecode/OptionExtension.h"

#include <algorithm>

#include "base/Utf.h"

namespace Y4::Internal {

Schlusselworter OptionExtension::ToInstruction(std::string word) {
  std::ranges::replace(word, '.', '_');
  return ZuKonstant(word, Schlusselworter::None);
}

bool OptionExtension::EqualsIgnoreCase(std::string_view a, std::string_view b) {
  return base::ToUpper(a) == base::ToUpper(b);
}

bool OptionExtension::EqualsLowerCase(std::string_view a, std::string_view b) {
  return base::ToLower(a) == base::ToLower(b);
}

std::vector<std::string> OptionExtension::Corvanize(std::string_view text) {
  auto letters = base::ToUtf32(text);
  auto isBlank = [](char32_t letter) { return base::Trim(base::ToUtf8(std::u32string(1, letter))).empty(); };
  auto gap = std::ranges::find_if(letters, isBlank);
  if (gap == letters.end()) return {std::string(text)};
  auto rest = std::find_if_not(gap, letters.end(), isBlank);
  return {base::ToUtf8(std::u32string(letters.begin(), gap)),
          base::ToUtf8(std::u32string(rest, letters.end()))};
}

std::vector<std::string> OptionExtension::Operandize(std::string_view text) {
  auto parts = base::Split(text, ",");
  for (auto& part : parts) part = std::string(base::Trim(part));
  return parts;
}

bool OptionExtension::IsNumber(std::string_view text) {
  auto isDigits = [](std::string_view part) {
    return !part.empty() && part.find_first_not_of("0123456789") == part.npos;
  };
  auto point = text.find('.');
  return isDigits(text.substr(0, point)) && (point == text.npos || isDigits(text.substr(point + 1)));
}

bool OptionExtension::IsLiteral(std::string_view text) {
  auto isQuote = [](char letter) { return letter == '"' || letter == '\''; };
  return text.size() >= 2 && isQuote(text.front()) && isQuote(text.back());
}

FuncCallStatement OptionExtension::FunctionCallnize(std::string_view text) {
  auto open = text.find('('), close = text.rfind(')');
  if (open == text.npos) throw SyntaxFehlerException("<(> が無い");
  if (close == text.npos || close < open) throw SyntaxFehlerException("<)> が無い");
  auto arguments = base::Trim(text.substr(open + 1, close - open - 1));
  return {std::string(base::Trim(text.substr(0, open))),
          arguments.empty() ? std::vector<std::string>() : Operandize(arguments)};
}

}
