#pragma once

// A battle hub without a network. Messages take their time, arrive in order, and are lost when a connection
// breaks. Time is counted in seconds since the battle's start and passes only when the callers say so.

#include <deque>
#include <functional>
#include <random>
#include <vector>

#include "core/Battle/Lockstep/CommandRelay.h"

namespace battle {

using namespace Battle;

class SimulatedHub {
public:
  using Command = VORN::Ref<VORN::BattleCommandBase>;

  class Member {
  public:
    int64_t id = 0;
    // Seconds that a message takes, and up to how many more.
    double delay = 0, jitter = 0;
    // What the member does with the hub's messages.
    std::function<void(const Command&)> onCommand;
    std::function<void(const VORN::ProgressData&)> onHarmonize;

  private:
    friend SimulatedHub;
    struct Message {
      double arrival;
      std::function<void()> handle;
    };
    // One direction of the connection.
    struct Line {
      std::deque<Message> messages;
      double latest = 0;
    };
    Line up, down;
    double brokenUntil = 0;
    bool isLost = false;
  };

  explicit SimulatedHub(uint32_t seed) : random_(seed) {}

  Member& Join() { return members_.emplace_back(); }
  void SendCommand(Member& sender, const Command& command, double now);
  void Harmonize(Member& asker, double now);
  // Nothing passes until then; afterwards the hub sends all commands again.
  void Break(Member& member, double now, double until);
  static bool IsBroken(const Member& member, double now) { return now < member.brokenUntil; }
  // Works off what has reached the hub.
  void Work(double now);
  // Hands the member what has reached it.
  static void Deliver(Member& member, double now);

private:
  void Send(Member& member, Member::Line& line, double now, std::function<void()> handle);
  void Push(Member& member, double now, const Command& command);
  void Relay(Member& sender, const Command& command, double now);

  std::mt19937 random_;
  std::deque<Member> members_;
  std::vector<Command> commands_;
};

}
