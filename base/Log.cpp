#include "base/Log.h"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <mutex>
#include <utility>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/Format.h"

namespace base {

namespace {

// A file that has grown past this is put aside. The one before it goes, so twice as much is kept at most.
constexpr uintmax_t FileLimit = 4 << 20;
// Nobody takes them in a game that is played by hand.
constexpr std::size_t MostMistakes = 100;

struct LogState {
  std::mutex mutex;
  LogLevel level = LogLevel::Info;
  std::string path;
  std::FILE* file = nullptr;
  bool isTerminalQuiet = false;
  std::vector<std::string> mistakes;
  std::shared_ptr<std::function<void(LogLevel, std::string_view)>> listener;
};

LogState& TheLog() {
  static LogState& state = *new LogState;
  return state;
}

// Opens the file of that path, a new one when the old one is long enough.
void OpenFile(LogState& state) {
  std::error_code none;
  // Another process may write to it too, and have put it aside just now.
  if (std::filesystem::file_size(state.path, none) > FileLimit && !none)
    std::filesystem::rename(state.path, state.path + ".old", none);
  if (state.file) std::fclose(state.file);
  state.file = std::fopen(state.path.c_str(), "ae");
}

}

void Log::Write(LogLevel level, std::string_view message, Place place) {
  std::shared_ptr<std::function<void(LogLevel, std::string_view)>> listener;
  std::string line;
  {
    std::lock_guard lock(TheLog().mutex);
    if (level < TheLog().level) return;
    // Further lines of a message are set in, so that none of them passes for a line of its own.
    std::string text(message);
    for (auto at = text.find('\n'); at != text.npos; at = text.find('\n', at + 1))
      text.insert(at + 1, "    ");
    line = fmt::format("{} {} {}:{} {}: {}", ToText(Clock::Now(), "HH:mm:ss.fff"), EnumName(level),
                       FileName(place.file_name()), place.line(), MemberName(place.function_name()), text);
    for (std::FILE* out : {stderr, TheLog().file}) {
      if (!out || (out == stderr && TheLog().isTerminalQuiet && TheLog().file)) continue;
      std::fprintf(out, "%s\n", line.c_str());
      std::fflush(out);
    }
    if (TheLog().file && uintmax_t(std::ftell(TheLog().file)) > FileLimit) OpenFile(TheLog());
    listener = TheLog().listener;
  }
  if (listener && *listener) (*listener)(level, line);
}

void Log::Mistake(std::string_view message, Place place) {
  {
    std::lock_guard lock(TheLog().mutex);
    if (TheLog().mistakes.size() < MostMistakes)
      TheLog().mistakes.push_back(
          fmt::format("{}:{}: {}", FileName(place.file_name()), place.line(), message));
  }
  Write(LogLevel::Error, message, place);
}

std::vector<std::string> Log::TakeMistakes() {
  std::lock_guard lock(TheLog().mutex);
  return std::exchange(TheLog().mistakes, {});
}

void Log::KeepTerminalQuiet() {
  std::lock_guard lock(TheLog().mutex);
  TheLog().isTerminalQuiet = true;
}

void Log::CurrentException(std::string_view doing, Place place) {
  try {
    throw;
  } catch (const std::exception& error) {
    Mistake(fmt::format("{}: {}", doing, error.what()), place);
  } catch (...) {
    Mistake(fmt::format("{}: an exception without a message", doing), place);
  }
}

void Log::SetLevel(LogLevel level) {
  std::lock_guard lock(TheLog().mutex);
  TheLog().level = level;
}

void Log::SetFile(const std::string& path) {
  std::unique_lock lock(TheLog().mutex);
  TheLog().path = path;
  OpenFile(TheLog());
  bool isKept = TheLog().file;
  lock.unlock();
  if (!isKept) Warn(fmt::format("No log is kept: {} can't be written", path));
}

void Log::SetListener(std::function<void(LogLevel, std::string_view line)> listener) {
  std::lock_guard lock(TheLog().mutex);
  TheLog().listener = std::make_shared<std::function<void(LogLevel, std::string_view)>>(std::move(listener));
}

std::string_view FileName(std::string_view path) { return path.substr(path.find_last_of("/\\") + 1); }

std::string_view MemberName(std::string_view function) {
  // A compiler spells out "int (anonymous namespace)::Shop::Buy(int) const"; within a lambda the name of the
  // operation around it says more than "operator()".
  constexpr std::string_view anonymous = "(anonymous ";
  std::size_t end = function.find('(');
  while (end != function.npos && function.substr(end).starts_with(anonymous))
    end = function.find('(', end + 1);
  function = function.substr(0, end);
  return function.substr(function.find_last_of(": *&") + 1);
}

}
