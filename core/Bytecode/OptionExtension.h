#pragma once

// How the parser takes lines apart.

#include <string>
#include <string_view>
#include <vector>

#include "core/Bytecode/Kinds.h"

namespace Y4::Internal {

struct FuncCallStatement {
  std::string Function;
  std::vector<std::string> Args;
};

struct OptionExtension {
  // The keyword in any letter case, with "." for "_"; None for any other word.
  static Schlusselworter ToInstruction(std::string word);
  template <class T> static T ZuKonstant(std::string_view name, T otherwise) {
    return base::ParseEnum<T>(name).value_or(otherwise);
  }
  static bool EqualsIgnoreCase(std::string_view a, std::string_view b);
  static bool EqualsLowerCase(std::string_view a, std::string_view b);
  // The first word, and what follows its white space if there is any: one part or two.
  static std::vector<std::string> Corvanize(std::string_view text);
  // The parts between commas, without the white space at the commas.
  static std::vector<std::string> Operandize(std::string_view text);
  static bool IsNumber(std::string_view text);
  // Between quote marks of either kind.
  static bool IsLiteral(std::string_view text);
  // "name(a, b)". Throws SyntaxFehlerException when a parenthesis is missing.
  static FuncCallStatement FunctionCallnize(std::string_view text);
};

}
