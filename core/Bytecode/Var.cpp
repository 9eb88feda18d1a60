#include "core/Bytecode/Var.h"

#include <utility>

#include "base/ParseNumber.h"
#include "core/Bytecode/OptionExtension.h"
#include "core/Bytecode/VirtualObzekt.h"

namespace Y4::Internal {

Var Var::Parse(VirtualObzekt& image, const std::string& token) {
  Var operand;
  if (token.starts_with('%')) {
    operand.Disposition = VarDisposition::Var;
    operand.Name = token;
  } else if (OptionExtension::IsNumber(token)) {
    auto value = base::ParseNumber<int32_t>(token);
    if (!value) throw SyntaxFehlerException("32ビットの整数じゃない " + token);
    operand = Var(*value);
  } else if (OptionExtension::IsLiteral(token)) {
    operand.Disposition = VarDisposition::IMM;
    operand.Type = VarType::STRING;
    operand.ValueString = token.substr(1, token.size() - 2);
    image.AddStringTable(operand.ValueString);
  } else {
    throw SyntaxFehlerException("なにそれこわい; " + token);
  }
  return operand;
}

void Var::Reset() {
  if (Disposition != VarDisposition::IMM) ValueInt = 0;
}

std::string Var::Format() const {
  if (Type == VarType::STRING) return ValueString;
  return Type == VarType::INT ? std::to_string(ValueInt) : "<<TypeErr " + base::EnumText(Type) + ">>";
}

VarReference Var::GetReference(VirtualObzekt& image) const {
  return Disposition == VarDisposition::IMM ? VarReference(*this) : image.GetVarIndex(Name);
}

bool Var::operator==(const Var& other) const { return OptionExtension::EqualsIgnoreCase(Name, other.Name); }

VarReference::VarReference(const Var& immediate)
    : ReferenceType(ReferenceType::IMM), Index(-1), Imm(std::make_shared<Var>(immediate)) {}

VarReference::VarReference(VarScope scope, int32_t module, int32_t index)
    : VarReference(scope == VarScope::MODULE   ? ReferenceType::MODULE
                   : scope == VarScope::GLOBAL ? ReferenceType::GLOBAL
                                               : ReferenceType::LOCAL,
                   module, index) {}

int32_t VarReference::GetValue(VirtualObzekt& image) const { return image.GetVar(*this)->ValueInt; }

void VarReference::SetValue(VirtualObzekt& image, int32_t value) const {
  image.GetVar(*this)->ValueInt = value;
}

void Stacky::SetSize(int32_t size) {
  stack = std::vector<VarReference>(std::size_t(size));
  current = 0;
}

void Stacky::Push(VarReference value) {
  if (current == Size()) throw std::runtime_error("スタックが一杯だ");
  stack[std::size_t(current++)] = std::move(value);
}

VarReference Stacky::Pop() {
  if (current == 0) throw std::runtime_error("スタックが空だ");
  return std::exchange(stack[std::size_t(--current)], {});
}

}
