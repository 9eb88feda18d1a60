// The parser's statements of one line.

#include <fmt/format.h>

#include "base/Utf.h"
#include "core/Bytecode/Declarations.h"
#include "core/Bytecode/OptionExtension.h"
#include "core/Bytecode/Parser.h"

namespace Y4::Internal {

void Parser::ParseEnd(const std::string& line) {
  auto parts = OptionExtension::Corvanize(line);
  if (parts.size() < 2) return Obzekt->Add(Make<EndBefehl>());
  if (!OptionExtension::EqualsIgnoreCase(parts[1], "PROC"))
    Fail("ENDのオペラントがおかしい<" + parts[1] + ">");
  auto proc = std::exchange(Obzekt->CurrentProc, nullptr);
  if (!proc) Fail("END PROCをPROC外で書くんじゃねえ");
  Obzekt->Add(Make<RetBefehl>());
  AddLabel(CreateEndProcLabel(proc->Name));
}

void Parser::ParseLabel(const std::string& line) {
  auto word = OptionExtension::Corvanize(line)[0];
  if (word.size() < 2) Fail("ラベル名短い杉");
  auto name = CreateLabelName(word.substr(1));
  Say("LABEL:" + name);
  AddLabel(name);
}

void Parser::ParseJump(const std::string& line) {
  auto label = CreateLabelName(RestOf(line, "飛び先指定が無い"));
  Say("JMP:" + label);
  AddJump(Make<JmpBefehl>(), label);
}

void Parser::ParseCondJump(Schlusselworter keyword, const std::string& line) {
  auto label = CreateLabelName(RestOf(line, "飛び先指定が無い"));
  Say(fmt::format("{}:{}", base::EnumName(keyword), label));
  AddJump(Make<CondJmpBefehl>(keyword), label);
}

void Parser::ParseVar(const std::string& line) {
  auto scope = Obzekt->CurrentProc ? VarScope::LOCAL : VarScope::MODULE;
  Obzekt->AddVar(VarParser().Parse(*this, scope, RestOf(line, "書式がおかしい")));
}

void Parser::ParseArithmetik(Schlusselworter keyword, const std::string& line) {
  auto destination = LoadPair(line);
  Obzekt->Add(Make<ArithmetikBefehl>(keyword));
  if (destination) AddStore(*destination);
}

void Parser::ParseCmp(const std::string& line) {
  LoadPair(line);
  Obzekt->Add(Make<CmpBefehl>());
}

void Parser::ParseProc(const std::string& line) {
  if (Obzekt->CurrentProc) Fail("PROCの中にPROC書こうとするんじゃねえ");
  auto proc = ProcParser::Parse(*this, line);
  Say("PROC:" + proc->Name);
  for (auto& parameter : proc->Args)
    Say(fmt::format("-> {}({}): {}({})", proc->Name, parameter.Index, parameter.Name.Str(),
                    base::EnumName(parameter.Type)));
  Obzekt->CurrentProc = proc;
  // Code that runs into the head skips the body.
  AddJump(Make<JmpBefehl>(), CreateEndProcLabel(proc->Name));
  Obzekt->Add(proc);
}

void Parser::ParseExtern(const std::string& rest) {
  auto word = OptionExtension::Corvanize(rest)[0];
  if (OptionExtension::EqualsIgnoreCase(word, "proc")) {
    auto proc = ProcParser::Parse(*this, rest);
    proc->ProcType = ProcType::EXTERNAL;
    Obzekt->Add(proc);
  } else if (OptionExtension::EqualsIgnoreCase(word, "var")) {
    Obzekt->AddVar(VarParser().Parse(*this, VarScope::GLOBAL, RestOf(rest, "書式がおかしい")));
  }
}

void Parser::ParseCall(const std::string& line) { AddCall(RestOf(line, "呼び出し先指定が無い")); }

void Parser::ParseRet() {
  if (!Obzekt->CurrentProc) Fail("PROC外でRET書くんじゃねえ");
  Obzekt->Add(Make<RetBefehl>());
}

void Parser::ParseNar() { Obzekt->Add(Make<NarBefehl>()); }

void Parser::ParseLoad(const std::string& line) {
  AddLoad(Operand(OptionExtension::Operandize(RestOf(line, "pushする物が無い"))[0]));
}

void Parser::ParseStore(const std::string& line) {
  AddStore(Operand(OptionExtension::Operandize(RestOf(line, "Storeする物が無い"))[0]));
}

void Parser::ParseFuncCall(const std::string& line) {
  auto call = OptionExtension::FunctionCallnize(line.substr(1));
  ParseNar();
  for (auto& argument : call.Args) AddLoad(Operand(argument));
  AddCall(call.Function);
}

std::string Parser::RestOf(const std::string& line, const std::string& missing) const {
  auto parts = OptionExtension::Corvanize(line);
  if (parts.size() < 2) Fail(missing);
  return parts[1];
}

VarReference Parser::Operand(const std::string& token) {
  return Var::Parse(*Obzekt, token).GetReference(*Obzekt);
}

std::optional<VarReference> Parser::LoadPair(const std::string& line) {
  auto parts = OptionExtension::Corvanize(line);
  if (parts.size() < 2) return std::nullopt;
  auto operands = OptionExtension::Operandize(parts[1]);
  if (operands.size() < 2) Fail("オペランドが足りない");
  auto left = Operand(operands[0]), right = Operand(operands[1]);
  AddLoad(left);
  AddLoad(right);
  return left;
}

void Parser::AddLoad(VarReference operand) {
  auto load = Make<LoadBefehl>();
  load->SetOperand(std::move(operand));
  Obzekt->Add(load);
}

void Parser::AddStore(VarReference operand) {
  auto store = Make<StoreBefehl>();
  store->Operand = std::move(operand);
  Obzekt->Add(store);
}

void Parser::AddLabel(const std::string& name) {
  auto label = Make<LabelBefehl>();
  label->Name = name;
  Obzekt->Add(label);
}

void Parser::AddJump(std::shared_ptr<JmpBefehl> jump, const std::string& label) {
  jump->Label = label;
  Obzekt->Add(jump);
}

void Parser::AddCall(const std::string& name) {
  Say("CALL:" + name);
  auto call = Make<CallBefehl>();
  call->Proc = name;
  Obzekt->Add(call);
}

std::string Parser::LabelPrefix() const { return Parent ? Obzekt->ModuleName.Str() + "." : ""; }

std::string Parser::CreateLabelName(const std::string& name) const {
  return Obzekt->CurrentProc ? LabelPrefix() + Obzekt->CurrentProc->Name + "@" + name : name;
}

std::string Parser::CreateEndProcLabel(const std::string& name) const {
  return LabelPrefix() + "END-PROC-" + name;
}

}
