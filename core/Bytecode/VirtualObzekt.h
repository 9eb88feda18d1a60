#pragma once

// The code image of one file. The main image also holds the imported files' images (its modules), the global
// variables and all texts. An index outside its list throws std::out_of_range; a name that is defined twice
// or not at all throws SyntaxFehlerException.

#include "core/Bytecode/Befehl.h"

namespace Y4::Internal {

class VirtualObzekt : public BeitLeader::IBeitable {
public:
  using Table = base::Dictionary<std::string, int32_t>;
  using Variables = std::vector<std::shared_ptr<Var>>;
  struct UnresolvedLabel {
    ParserInfo Befehl;
    std::string Name;
  };

  VirtualObzekt() = default;
  // Modules point at their main image.
  VirtualObzekt(const VirtualObzekt&) = delete;
  VirtualObzekt& operator=(const VirtualObzekt&) = delete;

  base::Text ModuleName;
  // -1 for the main image.
  int32_t ModuleIndex = -1;
  std::vector<std::shared_ptr<VirtualObzekt>> Modules;
  Table ModuleMap = Table::Empty();
  VirtualObzekt* MainModule = nullptr;
  std::vector<UnresolvedLabel> UnresolvedLabels;
  // The last frame holds the arguments that LOCAL references read.
  std::vector<FunktionContext> FunctionContext;
  // While one is being compiled.
  std::shared_ptr<ProcBefehl> CurrentProc;

  void Add(std::shared_ptr<Befehl> instruction);
  int32_t AddStringTable(const std::string& text);
  void AddVar(Var variable);
  void AddGlobalVar(Var variable);
  // Numbers it by its position, unless it has a number.
  void AddModule(std::shared_ptr<VirtualObzekt> module);
  // Throws std::runtime_error when its name is taken.
  void MapModule(const VirtualObzekt& module);
  // Links this image and its modules.
  void Reward();
  // Sets the numbers of the module variables to 0; global ones stay.
  void ResetVars(bool recursive);

  Befehl& GetCode(int32_t address) const { return *program.at(std::size_t(address)); }
  int32_t CodeSize() const { return int32_t(program.size()); }
  const Variables& Vars() const { return moduleVars; }
  const Variables& GlobalVars() { return Main().globalVars; }
  const Table& GlobalVarIndex() { return Main().globalVarIndex; }
  const std::vector<std::string>& StringTable() { return Main().stringTable; }

  std::shared_ptr<Var> GetVar(const VarReference& reference);
  std::shared_ptr<Var> GetGlobalVar(std::string_view name);
  // "%name" or "%module.name".
  VarReference GetVarIndex(std::string name);
  // -1, -1 and none for a name that isn't defined.
  int32_t GetProcIndex(const std::string& name) const;
  int32_t GetLabelAdress(std::string name);
  std::optional<ProcReference> GetProcAdress(std::string name);
  VirtualObzekt* FindModule(int32_t index) { return FindModule(*this, index); }
  VirtualObzekt* FindModule(const std::string& name) { return FindModule(Main(), name); }
  static VirtualObzekt* FindModule(const VirtualObzekt& parent, int32_t index);
  // Null when no module has that name.
  static VirtualObzekt* FindModule(const VirtualObzekt& parent, const std::string& name);

  void LeaderToBeit(BeitLeader::BeitWriter& writer) const override;
  void BeitToLeader(BeitLeader::BeitReader& reader) override;
  static std::shared_ptr<Befehl> DebeitBefehl(BeitLeader::BeitReader& reader);

private:
  VirtualObzekt& Main() { return MainModule ? MainModule->Main() : *this; }

  std::vector<std::shared_ptr<Befehl>> program;
  std::vector<std::shared_ptr<ProcBefehl>> procList;
  Variables moduleVars, globalVars;
  // Variables stand under their names in lower case.
  Table labelTable = Table::Empty(), procTable = Table::Empty(), moduleVarIndex = Table::Empty(),
        globalVarIndex = Table::Empty();
  std::vector<std::string> stringTable;
};

}
