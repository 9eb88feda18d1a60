// Images and instructions as records: unnamed values in a fixed order.

#include <fmt/format.h>

#include "core/Beit/Beit.h"
#include "core/Bytecode/VirtualObzekt.h"

namespace Y4::Internal {

using BeitLeader::BeitError;
using BeitLeader::BeitReader;
using BeitLeader::BeitWriter;

// Stands at the next record that hasn't been taken.
class RecordCursor {
public:
  explicit RecordCursor(BeitReader& reader) : reader_(reader), record_(reader.Read()) {}

  bool IsAtEnd() const { return !record_ || record_->Tag == BeitLeader::Tag::END; }
  bool IsAt(std::string_view name) const { return !IsAtEnd() && record_->Name == name; }
  template <class... Values> void Take(Values&... values) {
    (TakeBy([&] { BeitLeader::ReadRecordInto(reader_, BeitLeader::BeitTimeOption::Default, values); }), ...);
  }
  // An array, each item by `decode`.
  template <class T, class Decode> void TakeArray(std::vector<T>& items, Decode decode) {
    TakeBy([&] {
      for (auto& item : reader_.ReadArray().GetEnumerator<T>(decode)) items.push_back(item);
    });
  }
  void ExpectEnd() const {
    if (!IsAtEnd()) throw BeitError(fmt::format("ENDが来なかった({})", base::EnumText(record_->Tag)));
  }

private:
  template <class Read> void TakeBy(Read read) {
    if (IsAtEnd()) throw BeitError("A value is missing before the end of the records");
    read();
    record_ = reader_.Read();
  }

  BeitReader& reader_;
  const BeitLeader::RecordInfo* record_;
};

namespace {

template <class... Values> void WriteAll(BeitWriter& writer, const Values&... values) {
  (writer.Write(values), ...);
}

std::shared_ptr<Befehl> MakeBefehl(Schlusselworter code) {
  using enum Schlusselworter;
  if (code >= MOV && code <= MOD) return std::make_shared<ArithmetikBefehl>(code);
  if (code >= JE && code <= JLE) return std::make_shared<CondJmpBefehl>(code);
  if (code >= LOAD && code <= LOAD_S) return std::make_shared<LoadBefehl>();
  switch (code) {
  case END: return std::make_shared<EndBefehl>();
  case MESSAGE: return std::make_shared<MessageBefehl>();
  case LABEL: return std::make_shared<LabelBefehl>();
  case SEL: return std::make_shared<SelBefehl>();
  case JMP: return std::make_shared<JmpBefehl>();
  case CMP: return std::make_shared<CmpBefehl>();
  case PROC: return std::make_shared<ProcBefehl>();
  case CALL:
  case CALL_E: return std::make_shared<CallBefehl>();
  case RET: return std::make_shared<RetBefehl>();
  case NAR: return std::make_shared<NarBefehl>();
  case STORE: return std::make_shared<StoreBefehl>();
  default: throw BeitError(base::EnumText(code) + ":なにそれこわい");
  }
}

}

void Befehl::LeaderToBeit(BeitWriter& writer) const {
  writer.Write(Cummand);
  if (ParserInfo) writer.WriteNamed("ParserInfo", *ParserInfo);
  Serialize(writer);
}

void Befehl::BeitToLeader(BeitReader& reader) {
  RecordCursor records(reader);
  records.Take(Cummand);
  if (records.IsAt("ParserInfo")) records.Take(ParserInfo);
  Deserialize(records);
  records.ExpectEnd();
}

void LabelBefehl::Serialize(BeitWriter& writer) const { WriteAll(writer, Adresse, Name); }
void LabelBefehl::Deserialize(RecordCursor& records) { records.Take(Adresse, Name); }

void MessageBefehl::Serialize(BeitWriter& writer) const { WriteAll(writer, Text, Grundursache); }
void MessageBefehl::Deserialize(RecordCursor& records) { records.Take(Text, Grundursache); }

void SelBefehl::Serialize(BeitWriter& writer) const { WriteAll(writer, Text, Actions); }
void SelBefehl::Deserialize(RecordCursor& records) { records.Take(Text, Actions); }

void JmpBefehl::Serialize(BeitWriter& writer) const { WriteAll(writer, Label, LabelAddr); }
void JmpBefehl::Deserialize(RecordCursor& records) { records.Take(Label, LabelAddr); }

void OperandBefehl::Serialize(BeitWriter& writer) const { writer.Write(Operand); }
void OperandBefehl::Deserialize(RecordCursor& records) { records.Take(Operand); }

void CallBefehl::Serialize(BeitWriter& writer) const {
  writer.Write(Proc);
  if (Reference) writer.Write(*Reference);
}

void CallBefehl::Deserialize(RecordCursor& records) {
  records.Take(Proc);
  if (!records.IsAtEnd()) records.Take(Reference);
}

void ProcBefehl::Serialize(BeitWriter& writer) const {
  WriteAll(writer, Adresse, Name, ReturnType, ProcType, Module);
  if (!Args.empty()) writer.WriteArrayNamed("Args", Args);
  if (!Locals.empty()) writer.WriteArrayNamed("Locals", Locals);
}

void ProcBefehl::Deserialize(RecordCursor& records) {
  records.Take(Adresse, Name, ReturnType, ProcType, Module);
  if (records.IsAt("Args")) records.Take(Args);
  if (records.IsAt("Locals")) records.Take(Locals);
}

std::shared_ptr<Befehl> VirtualObzekt::DebeitBefehl(BeitReader& reader) {
  auto structure = reader.ReadStructre(), again = structure;
  Schlusselworter code{};
  RecordCursor(structure).Take(code);
  auto instruction = MakeBefehl(code);
  instruction->BeitToLeader(again);
  return instruction;
}

void VirtualObzekt::LeaderToBeit(BeitWriter& writer) const {
  // A record can't be absent, so no name is stored as an empty one.
  WriteAll(writer, ModuleName.Str(), ModuleIndex, program, labelTable, moduleVars, moduleVarIndex);
  if (ModuleIndex < 0) WriteAll(writer, globalVars, globalVarIndex, ModuleMap);
  WriteAll(writer, procList, procTable, stringTable, Modules);
}

void VirtualObzekt::BeitToLeader(BeitReader& reader) {
  RecordCursor records(reader);
  records.Take(ModuleName, ModuleIndex);
  if (ModuleName.empty()) ModuleName = nullptr;
  records.TakeArray(program, DebeitBefehl);
  records.Take(labelTable, moduleVars, moduleVarIndex);
  if (ModuleIndex < 0) records.Take(globalVars, globalVarIndex, ModuleMap);
  records.TakeArray(procList, [](BeitReader& item) {
    auto proc = std::dynamic_pointer_cast<ProcBefehl>(DebeitBefehl(item));
    if (!proc) throw BeitError("The list of procedures holds another instruction");
    return proc;
  });
  records.Take(procTable, stringTable);
  // The record format bounds how deep modules can nest.
  records.TakeArray(Modules, [this](BeitReader& item) {
    auto module = std::make_shared<VirtualObzekt>();
    item.ReadClass(*module);
    if (ModuleIndex < 0) module->MainModule = this;
    return module;
  });
}

}
