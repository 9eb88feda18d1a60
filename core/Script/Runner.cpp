#include "core/Script/Runner.h"

#include <stdexcept>

#include <fmt/format.h>

#include "base/Utf.h"
#include "core/Script/Parser.h"

namespace Y4 {

std::string 範囲::ToString() const { return single ? std::to_string(Min) : fmt::format("{}～{}", Min, Max); }

void Runner::Load(std::string_view source) {
  Parser parser;
  // A carriage return goes with the white space that the parser trims.
  parser.Parse(base::Split(source, "\n"));
  obzekt_ = std::move(parser.ObzektCode());
}

void Runner::LoadFromFile(const std::filesystem::path& path) {
  Parser parser;
  parser.Parse(path);
  obzekt_ = std::move(parser.ObzektCode());
}

void Runner::AddCommand(const std::string& name, std::unique_ptr<CommandBase> handler) {
  if (!commands_.try_emplace(name, std::move(handler)).second)
    throw std::invalid_argument("the command " + name + " has a handler already");
}

bool Runner::Validate(std::vector<std::string>& errors) const {
  errors.clear();
  for (auto& statement : obzekt_.Statements) {
    if (statement.Type != CommandType::Command) continue;
    const std::string& name = statement.Command;
    auto handler = commands_.find(name);
    auto count = int32_t(statement.Arguments.size());
    if (handler == commands_.end()) {
      errors.push_back(fmt::format("{}行目 不明なコマンド: {}", statement.LineNo, name));
    } else if (auto range = handler->second->ArgumentCount(); !range.InRange(count)) {
      errors.push_back(fmt::format("{}行目 コマンド: {} の引数が {} 個じゃない({}個)", statement.LineNo, name,
                                   range.ToString(), count));
    }
  }
  return errors.empty();
}

void Runner::Start() {
  curStep_ = 0;
  State = RunnerState::Running;
  OnStart(*this);
}

RunnerState Runner::Step() {
  if (State != RunnerState::Running) return State;
  while (curStep_ < obzekt_.Statements.size()) {
    auto result = Process(obzekt_.Statements[curStep_]);
    ++curStep_;
    if (result == ProcessResult::Break) return State = RunnerState::Running;
    if (result == ProcessResult::Abort) {
      curStep_ = obzekt_.Statements.size();
      return State = RunnerState::Aborted;
    }
  }
  OnComplete(*this);
  return State = RunnerState::Complete;
}

Runner::ProcessResult Runner::Process(const Statement& statement) {
  lineNo_ = statement.LineNo;
  if (statement.Type == CommandType::Var) {
    variables_.Set(statement.Command,
                   statement.Arguments.empty() ? base::Text() : statement.Arguments[0].Value);
    return ProcessResult::Continue;
  }
  auto handler = commands_.find(statement.Command);
  if (handler == commands_.end()) return ProcessResult::Abort;
  try {
    handler->second->Execute(nullptr, Argument(&variables_, statement.Arguments));
    return ProcessResult::Break;
  } catch (const std::exception& error) {
    OnError(*this, error.what());
    return ProcessResult::Abort;
  }
}

}
