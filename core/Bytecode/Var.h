#pragma once

// Variables, the references by which instructions name them, and the operand stack.

#include <memory>
#include <string>
#include <vector>

#include "core/Bytecode/Kinds.h"

namespace Y4::Internal {

class VirtualObzekt;
struct VarReference;

struct Var {
  VarScope Scope = VarScope::Invalid;
  // Its position in its list.
  int32_t Index = 0;
  // As written: an operand keeps its "%".
  base::Text Name;
  VarType Type = VarType::Invalid;
  VarDisposition Disposition = VarDisposition::Invalid;
  int32_t ValueInt = 0;
  std::string ValueString;
  FIELDS(Scope, Index, Name, Type, Disposition, ValueInt, ValueString)
  BEITABLE()

  Var() = default;
  explicit Var(int32_t value) : Type(VarType::INT), Disposition(VarDisposition::IMM), ValueInt(value) {}
  // An operand: "%name", a whole number or a quoted text, which also goes into the image's string table.
  static Var Parse(VirtualObzekt& image, const std::string& token);

  // Sets the number of a named variable to 0.
  void Reset();
  std::string Format() const;
  VarReference GetReference(VirtualObzekt& image) const;
  // By name, in any letter case.
  bool operator==(const Var& other) const;
};

struct VarReference {
  Internal::ReferenceType ReferenceType{};
  int32_t Index = 0;
  std::shared_ptr<Var> Imm;
  // -1 for the main image.
  int32_t Module = 0;
  FIELDS(ReferenceType, Index, Imm, Module)
  BEITABLE()

  VarReference() = default;
  explicit VarReference(const Var& immediate);
  VarReference(Internal::ReferenceType type, int32_t module, int32_t index)
      : ReferenceType(type), Index(index), Module(module) {}
  VarReference(VarScope scope, int32_t module, int32_t index);

  int32_t GetValue(VirtualObzekt& image) const;
  void SetValue(VirtualObzekt& image, int32_t value) const;
};

// The operand stack.
class Stacky {
public:
  int32_t Size() const { return int32_t(stack.size()); }
  // A new, empty stack of that capacity.
  void SetSize(int32_t size);
  int32_t Count() const { return current; }
  const std::vector<VarReference>& Values() const { return stack; }
  VarReference& operator[](int32_t slot) { return stack.at(std::size_t(slot)); }

  // The slots keep what they hold.
  void Clear() { current = 0; }
  // Both throw std::runtime_error, and change nothing, when the stack is full or empty.
  void Push(VarReference value);
  VarReference Pop();

private:
  std::vector<VarReference> stack = std::vector<VarReference>(16);
  int32_t current = 0;
};

}
