/*
 * Turns each notification call into a log line and hands out the notices' numbers.
 */
#include "client/Common/Platform/LocalNotifications.h"

#include <fmt/format.h>

#include "base/Format.h"
#include "base/Log.h"

namespace Vorn {

namespace {
// The number handed out last. It lives in memory only, so each run of the program starts again at
// 1.
int32_t last = 0;
void Tell(const std::string& what) { base::Log::Info("[LocalNotification] " + what); }
}

void LocalNotifications::Register(const Channel& channel) {
  Tell(fmt::format("channel {} \"{}\", {}", channel.Id, channel.Name, channel.Description));
}

int32_t LocalNotifications::Schedule(const base::Text& title, const base::Text& body,
                                     const std::string& smallIcon, base::DateTime at) {
  Tell(fmt::format("{} at {}: {} / {} ({})", ++last, base::ToText(at), title, body, smallIcon));
  return last;
}

// No list of notices is kept, so an id that was never scheduled is logged just the same.
void LocalNotifications::Cancel(int32_t id) { Tell(fmt::format("{} is cancelled", id)); }
void LocalNotifications::CancelAll() { Tell("all are cancelled"); }

}
