#include "core/Bytecode/VirtualObzekt.h"

#include "base/Utf.h"

namespace Y4::Internal {

namespace {

int32_t Find(const VirtualObzekt::Table& table, const std::string& name) {
  auto* found = table.Find(name);
  return found ? *found : -1;
}

void Declare(Var variable, VirtualObzekt::Variables& list, VirtualObzekt::Table& table, const char* taken) {
  variable.Index = int32_t(list.size());
  if (!table.Add(base::ToLower(variable.Name), variable.Index))
    throw SyntaxFehlerException(taken + variable.Name.Str());
  list.push_back(std::make_shared<Var>(std::move(variable)));
}

// "module.name" as its two parts; none for a name without a point. What follows a second point is dropped.
std::optional<std::pair<std::string, std::string>> SplitQualified(const std::string& name) {
  auto parts = base::Split(name, ".");
  if (parts.size() < 2) return std::nullopt;
  return std::pair(parts[0], parts[1]);
}

}

void VirtualObzekt::Add(std::shared_ptr<Befehl> instruction) {
  if (auto* label = dynamic_cast<LabelBefehl*>(instruction.get())) {
    if (!labelTable.Add(label->Name, CodeSize()))
      throw SyntaxFehlerException("ラベルの重複定義 " + label->Name);
    label->Adresse = CodeSize();
  } else if (auto proc = std::dynamic_pointer_cast<ProcBefehl>(instruction)) {
    if (proc->ProcType == ProcType::INTERNAL) proc->Adresse = CodeSize();
    if (!procTable.Add(proc->Name, int32_t(procList.size())))
      throw SyntaxFehlerException("PROCの重複定義 " + proc->Name);
    procList.push_back(proc);
    if (proc->ProcType != ProcType::INTERNAL) return;
  }
  program.push_back(std::move(instruction));
}

int32_t VirtualObzekt::AddStringTable(const std::string& text) {
  auto& texts = Main().stringTable;
  texts.push_back(text);
  return int32_t(texts.size()) - 1;
}

void VirtualObzekt::AddVar(Var variable) {
  if (variable.Scope == VarScope::GLOBAL) return AddGlobalVar(std::move(variable));
  Declare(std::move(variable), moduleVars, moduleVarIndex, "変数の重複定義 ");
}

void VirtualObzekt::AddGlobalVar(Var variable) {
  Declare(std::move(variable), Main().globalVars, Main().globalVarIndex, "ｸﾞﾛーﾊﾞﾙ変数の重複定義 ");
}

void VirtualObzekt::AddModule(std::shared_ptr<VirtualObzekt> module) {
  if (module->ModuleIndex < 0) module->ModuleIndex = int32_t(Modules.size());
  Modules.push_back(std::move(module));
}

void VirtualObzekt::MapModule(const VirtualObzekt& module) {
  if (!ModuleMap.Add(module.ModuleName.Str(), module.ModuleIndex))
    throw std::runtime_error("モジウル名が重複 " + module.ModuleName.Str());
}

void VirtualObzekt::Reward() {
  for (auto& instruction : program) instruction->ResolveReference(*this);
  for (auto& module : Modules) {
    module->Reward();
    UnresolvedLabels.insert(UnresolvedLabels.end(), module->UnresolvedLabels.begin(),
                            module->UnresolvedLabels.end());
  }
}

void VirtualObzekt::ResetVars(bool recursive) {
  for (auto& variable : moduleVars) variable->Reset();
  if (!recursive) return;
  for (auto& module : Modules) module->ResetVars(true);
}

std::shared_ptr<Var> VirtualObzekt::GetVar(const VarReference& reference) {
  auto index = std::size_t(reference.Index);
  switch (reference.ReferenceType) {
  case ReferenceType::MODULE:
    return reference.Module == ModuleIndex ? moduleVars.at(index)
                                           : FindModule(reference.Module)->GetVar(reference);
  case ReferenceType::GLOBAL: return Main().globalVars.at(index);
  case ReferenceType::LOCAL: return FunctionContext.at(FunctionContext.size() - 1).Args.at(index);
  default:
    if (!reference.Imm) throw std::out_of_range("The reference leads to no variable");
    return reference.Imm;
  }
}

std::shared_ptr<Var> VirtualObzekt::GetGlobalVar(std::string_view name) {
  auto* index = Main().globalVarIndex.Find(base::ToLower(name));
  return index ? Main().globalVars.at(std::size_t(*index)) : nullptr;
}

VarReference VirtualObzekt::GetVarIndex(std::string name) {
  if (name.starts_with('%')) name.erase(0, 1);
  if (auto parts = SplitQualified(name)) {
    auto* module = !ModuleName.IsNull() && ModuleName == parts->first ? this : FindModule(parts->first);
    if (!module) throw SyntaxFehlerException("未定義のモジウル " + parts->first);
    return module->GetVarIndex(parts->second);
  }
  if (auto* local = CurrentProc ? CurrentProc->GetLocalVar(name) : nullptr)
    return {VarScope::LOCAL, ModuleIndex, local->Index};
  auto key = base::ToLower(name);
  if (auto* index = moduleVarIndex.Find(key)) return {VarScope::MODULE, ModuleIndex, *index};
  if (auto* index = Main().globalVarIndex.Find(key)) return {VarScope::GLOBAL, ModuleIndex, *index};
  throw SyntaxFehlerException("未定義の変数 " + name);
}

int32_t VirtualObzekt::GetProcIndex(const std::string& name) const { return Find(procTable, name); }

int32_t VirtualObzekt::GetLabelAdress(std::string name) {
  auto parts = SplitQualified(name);
  // A module's labels inside procedures are defined with its name in front.
  if (!parts || (!ModuleName.IsNull() && ModuleName == parts->first)) return Find(labelTable, name);
  auto* module = FindModule(parts->first);
  return module ? module->GetLabelAdress(parts->second) : -1;
}

std::optional<ProcReference> VirtualObzekt::GetProcAdress(std::string name) {
  if (auto parts = SplitQualified(name)) {
    auto* module = FindModule(parts->first);
    return module ? module->GetProcAdress(parts->second) : std::nullopt;
  }
  auto* index = procTable.Find(name);
  return index ? std::optional(ProcReference(*procList.at(std::size_t(*index)))) : std::nullopt;
}

VirtualObzekt* VirtualObzekt::FindModule(const VirtualObzekt& parent, int32_t index) {
  return parent.Modules.at(std::size_t(index)).get();
}

VirtualObzekt* VirtualObzekt::FindModule(const VirtualObzekt& parent, const std::string& name) {
  auto* index = parent.ModuleMap.Find(name);
  return index ? FindModule(parent, *index) : nullptr;
}

}
