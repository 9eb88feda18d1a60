#pragma once

// Turns the lines of a script into statements. Fields are separated by tabs, shown here as "|":
//
//   %hero|レン                 sets a variable
//   Message|%hero|一行目\n二行目 // a command with two arguments; a comment begins anywhere
//   Move|:speed=2              a named argument
//   \set_null|-                from here on "-" is an empty argument
//   TextOnly|<<                the lines up to ">>" continue this one
//
// Parsing never fails: Runner::Validate finds what is wrong.

#include <filesystem>
#include <span>
#include <stack>
#include <string>
#include <string_view>
#include <vector>

#include "core/Script/ObzektCode.h"

namespace Y4 {

class Parser {
public:
  static constexpr std::string_view COMMENT = "//", BEGIN_MULTI_LINE = "<<", END_MULTI_LINE = ">>";
  MEMBER_ENUM(ParserState, None, MultiLine)

  void Parse(std::span<const std::string> buffer);
  // Throws std::system_error when the file can't be read.
  void Parse(const std::filesystem::path& path);
  Y4::ObzektCode& ObzektCode() { return result_; }

  // Of the fields after the first.
  base::List<ArgumentDefinition> ProcessArguments(std::span<const std::string> args) const;
  static std::string ProcessText(std::string_view txt);
  void ProcessParserCommand(std::span<const std::string> token);

  std::string NullChar;

private:
  void AddStatement(std::string_view line, int32_t lineNo);

  Y4::ObzektCode result_;
  std::stack<ParserState> state_;
};

}
