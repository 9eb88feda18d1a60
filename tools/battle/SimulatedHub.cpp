/*
 * Keeps messages as functions to be called, in one queue for each member and direction, with the
 * time at which they arrive. Work calls those that have reached the hub, which numbers and stamps
 * a command and queues it for the members; Deliver calls those that have reached one member.
 */
#include "tools/battle/SimulatedHub.h"

#include <algorithm>

#include "core/Battle/Lockstep/BattleTimer.h"

namespace battle {

namespace {

base::DateTime At(double seconds) { return base::DateTime(base::TimeSpan::FromSeconds(seconds).ticks); }

}

void SimulatedHub::Send(Member& member, Member::Line& line, double now, std::function<void()> handle) {
  if (IsBroken(member, now)) return;
  double chance = double(random_()) / double(std::mt19937::max());
  // Keeps the order: after a message due at 5.20, one that would arrive at 5.15 is due at 5.20
  // too.
  line.latest = std::max(line.latest, now + member.delay + member.jitter * chance);
  line.messages.push_back({line.latest, std::move(handle)});
}

void SimulatedHub::SendCommand(Member& sender, const Command& command, double now) {
  Send(sender, sender.up, now,
       [this, &sender, command] { Relay(sender, command, sender.up.messages.front().arrival); });
}

void SimulatedHub::Relay(Member& sender, const Command& command, double now) {
  command->UserId = sender.id;
  commands_.push_back(command);
  // Numbers start at 1, and the latest equals the count of commands, which Harmonize reports.
  command->SequenceNo = int32_t(commands_.size());
  command->Time = At(now) + BattleTimer::CommandLead;
  for (auto& member : members_) Push(member, now, command);
}

void SimulatedHub::Push(Member& member, double now, const Command& command) {
  Send(member, member.down, now, [&member, command] { member.onCommand(command); });
}

void SimulatedHub::Harmonize(Member& asker, double now) {
  Send(asker, asker.up, now, [this, &asker] {
    double now = asker.up.messages.front().arrival;
    VORN::ProgressData progress{.CurrentTime = At(now), .CommandSequenceNo = int32_t(commands_.size())};
    Send(asker, asker.down, now, [&asker, progress] { asker.onHarmonize(progress); });
  });
}

void SimulatedHub::Break(Member& member, double now, double until) {
  // A break during a break changes nothing, so the first one's end holds.
  if (IsBroken(member, now)) return;
  member.up.messages.clear();
  member.down.messages.clear();
  member.brokenUntil = until;
  member.isLost = true;
}

void SimulatedHub::Work(double now) {
  for (;;) {
    // In the order in which they arrived, whoever sent them.
    Member* first = nullptr;
    for (auto& member : members_) {
      auto& messages = member.up.messages;
      if (messages.empty() || messages.front().arrival > now) continue;
      if (!first || messages.front().arrival < first->up.messages.front().arrival) first = &member;
    }
    if (!first) break;
    // Removed only after the call, because the functions queued by SendCommand and Harmonize read
    // their arrival from the front of this queue.
    first->up.messages.front().handle();
    first->up.messages.pop_front();
  }
  for (auto& member : members_) {
    if (!member.isLost || IsBroken(member, now)) continue;
    member.isLost = false;
    // This repeats commands that the member already had. What it sent itself and lost on the way
    // up never got into commands_ and stays lost.
    for (auto& command : commands_) Push(member, now, command);
  }
}

void SimulatedHub::Deliver(Member& member, double now) {
  auto& messages = member.down.messages;
  while (!messages.empty() && messages.front().arrival <= now) {
    auto message = std::move(messages.front());
    messages.pop_front();
    message.handle();
  }
}

}
