#include "core/Bytecode/Befehl.h"

#include "core/Bytecode/OptionExtension.h"
#include "core/Bytecode/VirtualObzekt.h"

namespace Y4::Internal {

namespace {

// Wide enough that no operation on two 32-bit numbers overflows.
struct Operands {
  int64_t left, right;
};

Operands PopOperands(VirtualObzekt& image, Stacky& stack) {
  int64_t right = stack.Pop().GetValue(image);
  return {stack.Pop().GetValue(image), right};
}

int64_t Compute(Schlusselworter operation, int64_t left, int64_t right) {
  switch (operation) {
  case Schlusselworter::ADD: return left + right;
  case Schlusselworter::SUB: return left - right;
  case Schlusselworter::MUL: return left * right;
  case Schlusselworter::DIV: return right ? left / right : 0;
  case Schlusselworter::MOD: return right ? left % right : left;
  default: return right;
  }
}

void ResolveLabel(VirtualObzekt& image, const std::optional<ParserInfo>& place, const std::string& label,
                  int32_t& address) {
  if (address <= 0) address = image.GetLabelAdress(label);
  if (address < 0) image.UnresolvedLabels.push_back({place.value_or(ParserInfo{}), label});
}

}

void ArithmetikBefehl::Execute(VirtualObzekt& image, Stacky& stack) const {
  auto [left, right] = PopOperands(image, stack);
  stack.Push(VarReference(Var(int32_t(Compute(Cummand, left, right)))));
}

CompareResult CmpBefehl::Execute(VirtualObzekt& image, Stacky& stack) const {
  auto [left, right] = PopOperands(image, stack);
  return left == right ? CompareResult::EQ : left > right ? CompareResult::GT : CompareResult::LT;
}

void MessageBefehl::AddText(VirtualObzekt& image, const std::string& line) {
  Text.push_back(image.AddStringTable(line));
}

void SelBefehl::ResolveReference(VirtualObzekt& image) {
  for (auto& action : Actions) ResolveLabel(image, action.ParserInfo, action.Label, action.LabelAddr);
}

void JmpBefehl::ResolveReference(VirtualObzekt& image) { ResolveLabel(image, ParserInfo, Label, LabelAddr); }

void CallBefehl::ResolveReference(VirtualObzekt& image) {
  if (!Reference) Reference = image.GetProcAdress(Proc);
  if (!Reference) image.UnresolvedLabels.push_back({ParserInfo.value_or(Internal::ParserInfo{}), Proc});
}

const Var* ProcBefehl::GetLocalVar(std::string_view name) const {
  for (auto* list : {&Args, &Locals}) {
    for (auto& variable : *list) {
      if (OptionExtension::EqualsLowerCase(variable.Name, name)) return &variable;
    }
  }
  return nullptr;
}

std::vector<Var> ProcBefehl::GelLocalVars() const {
  auto all = Args;
  all.insert(all.end(), Locals.begin(), Locals.end());
  return all;
}

bool ProcBefehl::operator==(const ProcBefehl& other) const {
  return OptionExtension::EqualsIgnoreCase(Name, other.Name);
}

void LoadBefehl::SetOperand(VarReference operand) {
  Operand = std::move(operand);
  Cummand = Operand.ReferenceType == ReferenceType::IMM ? Schlusselworter::LOAD_I : Schlusselworter::LOAD_V;
}

void FunktionContext::Initialize(VirtualObzekt& image, std::shared_ptr<ProcBefehl> proc) {
  Proc = std::move(proc);
  // The arguments may refer to the frame on top, which may be this one.
  std::vector<std::shared_ptr<Var>> arguments;
  for (int32_t slot = 0; slot < int32_t(Proc->Args.size()); ++slot)
    arguments.push_back(image.GetVar((*Stacky)[slot]));
  Args = std::move(arguments);
  Stacky->Clear();
}

}
