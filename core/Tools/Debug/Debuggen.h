#pragma once

// The game's own log lines, each with the place that said it: <HomeView:12 Open> message. Errors and
// exceptions that pass through here show nothing: what fails is told on screen.

#include <exception>
#include <string>
#include <string_view>
#include <vector>

#include "base/Format.h"
#include "base/Log.h"

namespace ツール {

// A place in the source code.
struct CallerInfo {
  std::string FileName;
  int32_t Line = 0;
  std::string Member;

  CallerInfo(std::string fileName, int32_t line, std::string member)
      : FileName(std::move(fileName)), Line(line), Member(std::move(member)) {}
  CallerInfo(base::Log::Place place)
      : CallerInfo(place.file_name(), int32_t(place.line()),
                   std::string(base::MemberName(place.function_name()))) {}

  // A message that isn't flagged for sending has a bar in front.
  std::string ToLog(const base::Argument& message, bool send) const;
  std::string ToString() const;
};

class Debuggen {
public:
  using Place = base::Log::Place;

  // An absent message writes nothing.
  static void Log(const base::Argument& message, bool send = true, Place place = Place::current());
  static void LogFormat(const base::Text& message, const std::vector<base::Argument>& arguments,
                        bool send = true, Place place = Place::current());
  static void LogWarning(const base::Argument& message, bool send = true, Place place = Place::current());
  static void LogError(const base::Argument&, bool = true) {}
  static void LogException(const std::exception&) {}
};

}
