#pragma once

// What the program says while it runs, one line each, with the place that said it. Lines go to standard error
// and, once a home folder is known, to its log file. Keys, tokens and passwords never go here.

#include <functional>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enum.h"

namespace base {

ENUM(LogLevel, Info, Warning, Error)

class Log {
public:
  using Place = std::source_location;

  static void Info(std::string_view message, Place place = Place::current()) {
    Write(LogLevel::Info, message, place);
  }
  static void Warn(std::string_view message, Place place = Place::current()) {
    Write(LogLevel::Warning, message, place);
  }
  static void Error(std::string_view message, Place place = Place::current()) {
    Write(LogLevel::Error, message, place);
  }
  // An error that only a developer can have caused: a sprite that doesn't exist, a broken template. The
  // program goes on, but a play or a screen test fails.
  static void Mistake(std::string_view message, Place place = Place::current());
  // The mistakes since the last call, each with its place; at most the first hundred.
  static std::vector<std::string> TakeMistakes();
  // The exception that is being handled, with its message. It counts as a mistake.
  static void CurrentException(std::string_view doing, Place place = Place::current());
  static void Write(LogLevel level, std::string_view message, Place place);

  // Lines below this level are dropped; tests listen.
  static void SetLevel(LogLevel level);
  // From now on lines go to the file only, once there is one.
  static void KeepTerminalQuiet();
  static void SetFile(const std::string& path);
  static void SetListener(std::function<void(LogLevel, std::string_view line)> listener);
};

// File name without folders.
std::string_view FileName(std::string_view path);
// The operation's own name, of what std::source_location tells about it.
std::string_view MemberName(std::string_view function);

}
