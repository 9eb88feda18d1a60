#pragma once

// Compiles the lines of a script, and of the files that it imports, into an image:
//
//   Parser parser;
//   parser.OpenImportFileDelegaty = OpenByName;
//   parser.Parse("main", {"VAR n :INT", "*again", "ADD %n, 1", "CMP %n, 3", "JL again"});
//   if (parser.ErrorMessages().empty()) BeitCodeWriter::Write(file, *parser.Obzekt);
//
// A syntax error is noted and the next line is read. Only two modules of one name end the compile, with
// std::runtime_error.

#include <functional>
#include <iosfwd>

#include "core/Bytecode/VirtualObzekt.h"

namespace Y4::Internal {

using Lines = std::vector<std::string>;
// None when the file can't be opened.
using OpenImportFileDelegaty = std::function<std::optional<Lines>(const std::string& name)>;

// A macro file holds only directives and external declarations.
ENUM(ParserMode, Code, Macro)

class Parser {
public:
  struct ErrorMessage {
    Internal::ParserInfo ParserInfo;
    std::string Message;
  };

  Parser() = default;
  // For an imported file, whose image is listed in the parent's at once; a negative index takes the next one.
  Parser(Parser& parent, int32_t index);

  void Parse(const std::string& fileName, const Lines& reader);
  // Of all files; empty after a success.
  std::vector<ErrorMessage>& ErrorMessages() { return Main().errorMessages; }

  // The main parser; null in that one.
  Parser* const Parent = nullptr;
  const std::shared_ptr<VirtualObzekt> Obzekt = std::make_shared<VirtualObzekt>();
  Internal::ParserInfo ParserInfo;
  Internal::OpenImportFileDelegaty OpenImportFileDelegaty;
  Internal::ParserMode ParserMode = ParserMode::Code;
  // Gets a line for each block, label, jump, call and procedure. Standard output at first; may be null.
  static std::ostream* Trace;

  // For the parsers of declarations: a syntax error at this line, and an instruction of this line.
  [[noreturn]] void Fail(const std::string& message) const {
    throw SyntaxFehlerException(ParserInfo, message);
  }
  template <class T, class... Code> std::shared_ptr<T> Make(Code... code) const {
    auto instruction = std::make_shared<T>(code...);
    instruction->ParserInfo = ParserInfo;
    return instruction;
  }

private:
  enum class SELState { SEL, ACTION };

  Parser& Main() { return Parent ? *Parent : *this; }
  void AddError(std::string message) { ErrorMessages().push_back({ParserInfo, std::move(message)}); }
  static void Say(const std::string& line);

  // Files and lines: Parser.cpp.
  void ParseLine(const std::string& line);
  void ParsePreprocessor(const std::string& line);
  void Import(const std::string& name);
  void ParseMacro(std::string line);
  void Parse(std::string line);
  // The statement that a line opens; None when it opens none. "-->" is rewritten.
  Schlusselworter Open(std::string& line);
  // The keyword of the first word.
  Schlusselworter Tonkin(const std::string& line);
  void ParseStatement(Schlusselworter keyword, const std::string& line);
  void ParseMessageBlock(const std::string& line);
  void ParseSEL(const std::string& line);

  // Statements of one line: Statements.cpp.
  void ParseEnd(const std::string& line);
  void ParseLabel(const std::string& line);
  void ParseJump(const std::string& line);
  void ParseCondJump(Schlusselworter keyword, const std::string& line);
  void ParseVar(const std::string& line);
  void ParseArithmetik(Schlusselworter keyword, const std::string& line);
  void ParseCmp(const std::string& line);
  void ParseProc(const std::string& line);
  void ParseExtern(const std::string& rest);
  void ParseCall(const std::string& line);
  void ParseRet();
  void ParseNar();
  void ParseLoad(const std::string& line);
  void ParseStore(const std::string& line);
  void ParseFuncCall(const std::string& line);

  // What follows the first word; `missing` is the error when nothing does.
  std::string RestOf(const std::string& line, const std::string& missing) const;
  VarReference Operand(const std::string& token);
  // Loads the two operands of "OP a, b" and returns the first; none for the keyword alone.
  std::optional<VarReference> LoadPair(const std::string& line);
  void AddLoad(VarReference operand);
  void AddStore(VarReference operand);
  void AddLabel(const std::string& name);
  void AddJump(std::shared_ptr<JmpBefehl> jump, const std::string& label);
  void AddCall(const std::string& name);
  std::string LabelPrefix() const;
  // Inside a procedure, labels are its own.
  std::string CreateLabelName(const std::string& name) const;
  std::string CreateEndProcLabel(const std::string& name) const;

  // The open block, above None. A statement of one line is over before the next line, whatever goes wrong in
  // it.
  std::vector<Schlusselworter> state;
  std::vector<ErrorMessage> errorMessages;
  // Of the main parser: the files that are being read.
  std::vector<std::string> openFiles_;
  std::shared_ptr<MessageBefehl> msgBefehl;
  std::shared_ptr<SelBefehl> selBefehl;
  SELState selState = SELState::SEL;
};

}
