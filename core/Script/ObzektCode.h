#pragma once

// A parsed line script: its statements in order, and their binary form.

#include "base/Enum.h"
#include "base/Members.h"
#include "base/Text.h"
#include "core/Beit/Beit.h"

namespace Y4 {

ENUM(CommandType, Command, Var)

struct ArgumentDefinition {
  // Absent for a positional argument.
  base::Text Name;
  base::Text Value;
  FIELDS(Name, Value)
  BEITABLE()
};

struct Statement {
  // The line on which it ends, from 1.
  int32_t LineNo = 0;
  CommandType Type = CommandType::Command;
  // The command's name, or the variable's without its "%".
  base::Text Command;
  base::List<ArgumentDefinition> Arguments;
  FIELDS(LineNo, Type, Command, Arguments)
  BEITABLE()
};

struct ObzektCode {
  base::List<Statement> Statements;
  FIELDS(Statements)
  BEITABLE()

  void Add(Statement statement) { Statements.push_back(std::move(statement)); }
};

struct ObzektIO {
  static base::List<uint8_t> Serialize(const ObzektCode& code);
  // Empty when the bytes hold another kind of record. Throws BeitError for what is no record.
  static std::optional<ObzektCode> Deserialize(const base::List<uint8_t>& buf);
};

}
