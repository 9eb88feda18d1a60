#pragma once

// The tool chain of a small assembly-like script language: Parser compiles text into a VirtualObzekt, and
// BeitCodeWriter and BeitCodeReader store one. The stories don't use it. This file holds what all three
// share.

#include <optional>
#include <stdexcept>
#include <string>

#include "base/Enum.h"
#include "core/Beit/Beitable.h"

namespace Y4::Internal {

// "Keywords": the language's words, which are also the instructions' codes.
ENUM(Schlusselworter, None, END, MESSAGE, LABEL, SEL, JMP, VAR, MOV, ADD, SUB, MUL, DIV, MOD, CMP, JE, JNE,
     JG, JGE, JL, JLE, PROC, EXTERN, CALL, CALL_E, RET, NAR, STORE, LOAD, LOAD_I, LOAD_V, LOAD_S, ACTION,
     FUNC_CALL)
ENUM(VarType, Invalid, None, INT, STRING)
ENUM(VarScope, Invalid, LOCAL, MODULE, GLOBAL)
ENUM(VarDisposition, Invalid, Var, IMM)
ENUM(ReferenceType, LOCAL = 1, STACK = 1, MODULE = 2, GLOBAL = 3, IMM = 11)
ENUM(ProcType, INTERNAL, EXTERNAL)
ENUM_OF(CompareResult, uint32_t, None = 0, EQ = 1, LT = 2, GT = 4)
ENUM(VarOption, Invalid, INIT, SCOPE)
ENUM(OperandType, Invalid, IMM, VAR)

// Where a statement stands.
struct ParserInfo {
  std::string File;
  int32_t Line = 0;
  FIELDS(File, Line)
  BEITABLE()
};

// A syntax error. The parser notes it and goes on with the next line.
struct SyntaxFehlerException : std::runtime_error {
  explicit SyntaxFehlerException(const std::string& message) : std::runtime_error(message) {}
  SyntaxFehlerException(const Internal::ParserInfo& place, const std::string& message)
      : std::runtime_error(message), ParserInfo(place) {}

  std::optional<Internal::ParserInfo> ParserInfo;
};

}
