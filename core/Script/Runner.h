#pragma once

// Runs a line script one command at a time. It knows no commands and never waits: its owner adds the handlers
// and decides when the next step is due.
//
//   Runner runner;
//   runner.Load(text);
//   runner.AddCommand("Wait", std::make_unique<WaitCommand>(context));
//   if (std::vector<std::string> errors; runner.Validate(errors)) runner.Start();
//   while (runner.Step() == RunnerState::Running) {}

#include <filesystem>
#include <memory>
#include <unordered_map>

#include "base/Event.h"
#include "core/Script/Argument.h"

namespace Y4 {
class Runner;
}
namespace Vorn::Adv {
class IStage;
}

// What the handlers of one runner share.
struct ExecutionContext {
  explicit ExecutionContext(Y4::Runner& runner) : Runner(&runner) {}

  Y4::Runner* Runner;
  Vorn::Adv::IStage* Controller = nullptr;
};

namespace Y4 {

// "Range": how many arguments a command takes. A single negative count allows any number.
struct 範囲 {
  範囲(int32_t count) : single(true), Min(count) {}
  範囲(int32_t min, int32_t max) : Min(min), Max(max) {}

  bool InRange(int32_t c) const { return single ? Min < 0 || c == Min : Min <= c && c <= Max; }
  std::string ToString() const;

  bool single = false;
  int32_t Min = 0, Max = 0;
};

struct RuntimeState {};
struct LocalizableStringPool {};

class CommandBase {
public:
  explicit CommandBase(std::shared_ptr<ExecutionContext> context) : Context(std::move(context)) {}
  virtual ~CommandBase() = default;

  virtual 範囲 ArgumentCount() const = 0;
  virtual void SetArgumentCount(範囲) {}
  // What it throws aborts the script.
  virtual void Execute(RuntimeState*, const Argument&) {}
  virtual void RetrieveLocalizableString(LocalizableStringPool&, const Argument&) {}

  std::shared_ptr<ExecutionContext> Context;
};

ENUM(RunnerState, None, Running, Aborted, Complete)
using RunnerNotifyDelegaty = base::Event<Runner&>;
using RunnerErrorNotifyDelegaty = base::Event<Runner&, const std::string&>;

class Runner {
public:
  MEMBER_ENUM(ProcessResult, Continue, Break, Abort)

  // Both keep the handlers and the variables.
  void Load(std::string_view source);
  void LoadFromFile(const std::filesystem::path& path);
  // Throws std::invalid_argument for a name that has a handler.
  void AddCommand(const std::string& name, std::unique_ptr<CommandBase> handler);
  // Finds unknown commands and wrong numbers of arguments. Each error begins with its line's number.
  bool Validate(std::vector<std::string>& errors) const;

  void Start();
  // Runs the assignments up to the next command, and that command. The call after the last one completes.
  RunnerState Step();
  void Stop() { State = RunnerState::Complete, curStep_ = 0; }
  RunnerState SR(RunnerState r) { return State = r; }

  ValuePool& Variables() { return variables_; }
  // Of the statement that runs, or ran last.
  int32_t LineNo() const { return lineNo_; }

  RunnerState State = RunnerState::None;
  RunnerNotifyDelegaty OnStart, OnComplete;
  RunnerErrorNotifyDelegaty OnError;

private:
  ProcessResult Process(const Statement& statement);

  std::unordered_map<std::string, std::unique_ptr<CommandBase>> commands_;
  ValuePool variables_;
  ObzektCode obzekt_;
  std::size_t curStep_ = 0;
  int32_t lineNo_ = 0;
};

}
