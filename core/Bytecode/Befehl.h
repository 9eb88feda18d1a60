#pragma once

// The instructions ("Befehl"). Addresses are positions in an image's code; texts are indexes into the main
// image's string table. How they are stored is in Storing.cpp.

#include <memory>
#include <optional>
#include <vector>

#include "core/Bytecode/Var.h"

namespace Y4::Internal {

class RecordCursor;

class Befehl : public BeitLeader::IBeitable {
public:
  explicit Befehl(Schlusselworter code = Schlusselworter::None) : Cummand(code) {}

  std::optional<Internal::ParserInfo> ParserInfo;
  Schlusselworter Cummand;

  void BeitToLeader(BeitLeader::BeitReader& reader) override;
  void LeaderToBeit(BeitLeader::BeitWriter& writer) const override;
  // Links it; what isn't found goes into the image's UnresolvedLabels.
  virtual void ResolveReference(VirtualObzekt&) {}
  // The values of the derived class.
  virtual void Serialize(BeitLeader::BeitWriter&) const {}
  virtual void Deserialize(RecordCursor&) {}
};

struct EndBefehl : Befehl {
  EndBefehl() : Befehl(Schlusselworter::END) {}
};

struct RetBefehl : Befehl {
  RetBefehl() : Befehl(Schlusselworter::RET) {}
};

// Opens the argument list of a call.
struct NarBefehl : Befehl {
  NarBefehl() : Befehl(Schlusselworter::NAR) {}
};

// MOV to MOD. Numbers wrap around at 32 bits; x / 0 is 0 and x mod 0 is x.
struct ArithmetikBefehl : Befehl {
  using Befehl::Befehl;
  // Replaces the two topmost operands with the result.
  void Execute(VirtualObzekt& image, Stacky& stack) const;
};

struct CmpBefehl : Befehl {
  CmpBefehl() : Befehl(Schlusselworter::CMP) {}
  // Takes the two topmost operands.
  CompareResult Execute(VirtualObzekt& image, Stacky& stack) const;
};

struct LabelBefehl : Befehl {
  LabelBefehl() : Befehl(Schlusselworter::LABEL) {}
  int32_t Adresse = 0;
  std::string Name;

  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

struct MessageBefehl : Befehl {
  MessageBefehl() : Befehl(Schlusselworter::MESSAGE) {}
  std::vector<int32_t> Text;
  // The message's head.
  int32_t Grundursache = -1;

  void AddText(VirtualObzekt& image, const std::string& line);
  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

struct SelBefehl : Befehl {
  struct SelBefehlAction {
    std::string Label;
    int32_t Message = 0, LabelAddr = -1;
    // Not stored.
    std::optional<Internal::ParserInfo> ParserInfo;
    FIELDS(Label, Message, LabelAddr)
    BEITABLE()
  };

  SelBefehl() : Befehl(Schlusselworter::SEL) {}
  std::vector<int32_t> Text;
  std::vector<SelBefehlAction> Actions;

  void ResolveReference(VirtualObzekt& image) override;
  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

struct JmpBefehl : Befehl {
  explicit JmpBefehl(Schlusselworter code = Schlusselworter::JMP) : Befehl(code) {}
  std::string Label;
  int32_t LabelAddr = -1;

  void ResolveReference(VirtualObzekt& image) override;
  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

// JE to JLE.
struct CondJmpBefehl : JmpBefehl {
  using JmpBefehl::JmpBefehl;
};

struct ProcBefehl : Befehl {
  ProcBefehl() : Befehl(Schlusselworter::PROC) {}
  // 0 for an external procedure.
  int32_t Adresse = 0;
  std::string Name;
  std::vector<Var> Args, Locals;
  VarType ReturnType = VarType::None;
  Internal::ProcType ProcType = ProcType::INTERNAL;
  int32_t Module = 0;

  // By name in any letter case, parameters first; null for none.
  const Var* GetLocalVar(std::string_view name) const;
  // The parameters, then the locals.
  std::vector<Var> GelLocalVars() const;
  bool operator==(const ProcBefehl& other) const;
  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

struct ProcReference {
  Internal::ProcType ProcType = ProcType::INTERNAL;
  int32_t Adresse = 0;
  base::Text Name;
  int32_t Module = 0;
  FIELDS(ProcType, Adresse, Name, Module)
  BEITABLE()

  ProcReference() = default;
  ProcReference(Internal::ProcType type, int32_t address) : ProcType(type), Adresse(address) {}
  explicit ProcReference(const ProcBefehl& proc)
      : ProcType(proc.ProcType), Adresse(proc.Adresse), Name(proc.Name), Module(proc.Module) {}
};

struct CallBefehl : Befehl {
  CallBefehl() : Befehl(Schlusselworter::CALL) {}
  std::string Proc;
  // None until it is linked.
  std::optional<ProcReference> Reference;

  void ResolveReference(VirtualObzekt& image) override;
  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

// What loads and stores share.
struct OperandBefehl : Befehl {
  using Befehl::Befehl;
  VarReference Operand;

  void Serialize(BeitLeader::BeitWriter& writer) const override;
  void Deserialize(RecordCursor& records) override;
};

struct LoadBefehl : OperandBefehl {
  LoadBefehl() : OperandBefehl(Schlusselworter::LOAD) {}
  // Also makes it LOAD_I or LOAD_V.
  void SetOperand(VarReference operand);
};

struct StoreBefehl : OperandBefehl {
  StoreBefehl() : OperandBefehl(Schlusselworter::STORE) {}
};

// A call's frame.
struct FunktionContext {
  explicit FunktionContext(Internal::Stacky& stack) : Stacky(&stack) {}
  // Takes the arguments from the bottom of the stack, and clears it.
  void Initialize(VirtualObzekt& image, std::shared_ptr<ProcBefehl> proc);

  std::shared_ptr<ProcBefehl> Proc;
  Internal::Stacky* Stacky;
  // The caller's variables themselves.
  std::vector<std::shared_ptr<Var>> Args;
};

}
