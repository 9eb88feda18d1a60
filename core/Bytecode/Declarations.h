#pragma once

// Reads what declares a variable or a procedure. All throw SyntaxFehlerException.

#include <map>

#include "core/Bytecode/Befehl.h"

namespace Y4::Internal {

class Parser;

class VarParser {
public:
  // "name :TYPE"
  Internal::Var Parse(const Parser& parser, VarScope scope, const std::string& text);
  // No statement has options.
  void ParseOptions(const Parser& parser, VarOption option, const std::string& right);

  Internal::Var Var;
  std::map<std::string, std::string> Args;

private:
  void ParseInternal(const Parser& parser, const std::string& text);
};

struct ProcParser {
  // "<-- name(a :TYPE, b :TYPE) :TYPE"; the first word may be any.
  static std::shared_ptr<ProcBefehl> Parse(const Parser& parser, const std::string& line);
  static void ParseArgs(const Parser& parser, ProcBefehl& proc, const std::vector<std::string>& args);
};

}
