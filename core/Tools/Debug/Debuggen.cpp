/*
 * Puts the calling place in front of a message and passes it to the base log. Log and LogWarning
 * go through Write, which drops a null message; LogFormat checks its template before it formats.
 */
#include "core/Tools/Debug/Debuggen.h"

namespace ツール {
namespace {

void Write(base::LogLevel level, const base::Argument& message, bool send, base::Log::Place place) {
  if (std::holds_alternative<std::nullptr_t>(message.Get())) return;
  base::Log::Write(level, CallerInfo(place).ToLog(message, send), place);
}

}

std::string CallerInfo::ToLog(const base::Argument& message, bool send) const {
  // With `send` a line begins "<HomeView:12 Open> ", without it "<HomeView:12 Open>| ".
  return "<" + ToString() + (send ? "> " : ">| ") + base::ToText(message);
}
std::string CallerInfo::ToString() const {
  return base::Format("{0}:{1} {2}", base::FileName(FileName), Line, Member);
}

void Debuggen::Log(const base::Argument& message, bool send, Place place) {
  Write(base::LogLevel::Info, message, send, place);
}
void Debuggen::LogFormat(const base::Text& message, const std::vector<base::Argument>& arguments, bool send,
                         Place place) {
  if (!message.IsNull()) Write(base::LogLevel::Info, base::FormatList(message, arguments), send, place);
}
void Debuggen::LogWarning(const base::Argument& message, bool send, Place place) {
  Write(base::LogLevel::Warning, message, send, place);
}

}
