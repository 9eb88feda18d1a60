/*
 * Keeps one table of commands for the whole program; AddTo binds a copy of each to the given
 * drive.
 */
#include "client/Frame/ModuleCommands.h"

#include <map>

namespace Vorn {

static std::map<std::string, ModuleCommands::Command> commands;

void ModuleCommands::Register(const std::string& words, Command run) { commands[words] = std::move(run); }

void ModuleCommands::AddTo(engine::Drive& drive) {
  for (auto& [words, run] : commands) drive.Add(words, std::bind_front(run, std::ref(drive)));
}

}
