/*
 * Finds a command by its words in a fixed table, runs it and tells its outcome. Both entry points
 * use the same lookup: the first only asks whether there is a match, while the second dereferences
 * the match unchecked, so it needs words that the first has accepted. Lines and the closing count
 * go to `out`, faults to `errors`. An exception prints just its own text, and either it or a fault
 * makes the exit code 1.
 */
#include "tools/pack/folders/Commands.h"

#include <algorithm>

#include <fmt/format.h>

#include "tools/pack/folders/PackedFolder.h"
#include "tools/pack/folders/Writing.h"

namespace pack {

namespace {

namespace fs = std::filesystem;

// The line on the terminal that tells how far a command is. It goes with the object.
class ProgressLine {
public:
  ProgressLine(const Terminal& terminal, std::string_view doing) : terminal_(terminal), doing_(doing) {}
  ~ProgressLine() {
    // Still -1 when nothing was shown, so output that nobody watches gets no control codes.
    if (shown_ >= 0) terminal_.errors << "\r\033[K" << std::flush;
  }

  Progress Listener() {
    // The listener keeps `this`, so it must not be called after the line is gone.
    return [this](int64_t done, int64_t all) {
      // With nothing to read, as in an empty folder, this is 100 and nothing is divided by zero.
      // 50 of 200 bytes give 25.
      int64_t percent = all > 0 ? std::min(done, all) * 100 / all : 100;
      if (!terminal_.isWatched || percent == shown_) return;
      shown_ = percent;
      terminal_.errors << fmt::format("\r{}: {} %", doing_, percent) << std::flush;
    };
  }

private:
  const Terminal& terminal_;
  std::string_view doing_;
  int64_t shown_ = -1;
};

struct Command {
  std::string_view name;
  std::size_t paths;
  // What it is doing and has done, for the user.
  std::string_view doing, done;
  Outcome (*run)(const fs::path& from, const fs::path& to, const Progress& progress);
};

constexpr Command Commands[] = {
    {"archive", 2, "Packing", "packed", WriteArchive},
    {"seal", 2, "Sealing", "sealed", WriteSealedFiles},
    {"containers", 2, "Packing", "packed", WriteContainers},
    {"list", 1, "Reading", "listed",
     [](auto& from, auto&, auto& progress) { return PackedFolder(from, progress).List(); }},
    {"check", 1, "Checking", "found whole",
     [](auto& from, auto&, auto& progress) { return PackedFolder(from, progress).Check(); }},
    {"unpack", 2, "Unpacking", "unpacked",
     [](auto& from, auto& to, auto& progress) { return PackedFolder(from, progress).Unpack(to); }},
};

const Command* Find(std::span<const std::string> words) {
  for (auto& command : Commands) {
    // The command's own word counts too: "list" takes two words, "archive" three.
    if (words.size() == 1 + command.paths && words[0] == command.name) return &command;
  }
  return nullptr;
}

}

bool IsFolderCommand(std::span<const std::string> words) {
  return Find(words) && std::ranges::none_of(words, &std::string::empty);
}

int RunFolderCommand(std::span<const std::string> words, const Terminal& terminal) {
  auto& command = *Find(words);
  Outcome outcome;
  try {
    ProgressLine line(terminal, command.doing);
    // For a command with one path, words.back() is that same path again, and its function ignores
    // it. The line's destructor runs before the handler below, so the error starts on a cleared
    // line.
    outcome = command.run(words[1], words.back(), line.Listener());
  } catch (const std::exception& error) {
    terminal.errors << "pack: " << error.what() << '\n';
    return 1;
  }
  for (auto& line : outcome.lines) terminal.out << line << '\n';
  for (auto& fault : outcome.faults) terminal.errors << "pack: " << fault << '\n';
  auto counted = [](std::size_t count, std::string_view thing) {
    return fmt::format("{} {}{}", count, thing, count == 1 ? "" : "s");
  };
  terminal.out << counted(outcome.files, "file") << ' ' << command.done;
  if (!outcome.faults.empty()) terminal.out << ", " << counted(outcome.faults.size(), "fault");
  terminal.out << '\n';
  return outcome.faults.empty() ? 0 : 1;
}

}
