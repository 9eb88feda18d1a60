#include "core/Bytecode/Declarations.h"

#include "base/Utf.h"
#include "core/Bytecode/OptionExtension.h"
#include "core/Bytecode/Parser.h"

namespace Y4::Internal {

Var VarParser::Parse(const Parser& parser, VarScope scope, const std::string& text) {
  Var = {};
  Var.Scope = scope;
  Var.Disposition = VarDisposition::Var;
  ParseInternal(parser, text);
  return Var;
}

void VarParser::ParseInternal(const Parser& parser, const std::string& text) {
  auto words = OptionExtension::Corvanize(base::Trim(text));
  if (words.size() != 2 || OptionExtension::Corvanize(words[1]).size() != 1)
    parser.Fail("定義がおかしくね？");
  Var.Name = words[0];
  if (!words[1].starts_with(':')) parser.Fail("型指定がおかしい " + words[1]);
  Var.Type = OptionExtension::ZuKonstant(words[1].substr(1), VarType::Invalid);
  if (Var.Type == VarType::Invalid) parser.Fail("型がおかしい " + words[1]);
}

void VarParser::ParseOptions(const Parser& parser, VarOption option, const std::string& right) {
  if (option == VarOption::INIT) parser.Fail("INIT 無理");
  if (option != VarOption::SCOPE) return;
  auto scope = OptionExtension::ZuKonstant(right, VarScope::Invalid);
  if (scope == VarScope::Invalid) parser.Fail("そんなスコープ知らん `" + right + "'");
  Var.Scope = scope;
}

std::shared_ptr<ProcBefehl> ProcParser::Parse(const Parser& parser, const std::string& line) {
  auto parts = OptionExtension::Corvanize(line);
  if (parts.size() < 2) parser.Fail("名前がないよう");
  auto proc = parser.Make<ProcBefehl>();
  std::string_view head = base::Trim(parts[1]);

  // The last colon gives the return type even where it is a parameter's, as in "f(a :INT)".
  if (auto colon = head.rfind(':');
      colon != head.npos && colon + 1 < head.size() && head.find_first_of(" ^\t", colon) == head.npos) {
    std::string type(head.substr(colon + 1));
    proc->ReturnType = OptionExtension::ZuKonstant(type, VarType::Invalid);
    if (proc->ReturnType == VarType::Invalid) parser.Fail("戻り値の型がおかしい `" + type + "'");
    head = base::Trim(head.substr(0, colon));
  }
  std::string_view parameters;
  if (auto open = head.find('('); open != head.npos && open > 0) {
    auto close = head.find(')', open);
    if (close == head.npos) parser.Fail("引数の閉じ括弧が無いよう");
    parameters = base::Trim(head.substr(open + 1, close - open - 1));
    head = head.substr(0, open);
  }
  proc->Name = base::Trim(head);
  proc->Module = parser.Obzekt->ModuleIndex;
  if (!parameters.empty()) ParseArgs(parser, *proc, OptionExtension::Operandize(parameters));
  return proc;
}

void ProcParser::ParseArgs(const Parser& parser, ProcBefehl& proc, const std::vector<std::string>& args) {
  for (auto& text : args) {
    auto parameter = VarParser().Parse(parser, VarScope::LOCAL, text);
    parameter.Index = int32_t(proc.Args.size());
    proc.Args.push_back(std::move(parameter));
  }
}

}
