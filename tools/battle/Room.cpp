/*
 * Steps the clients of a room through one battle, always the one whose next frame is due first,
 * and then compares the marks they left. Each round moves the program's clock to that frame, lets
 * the hub pass on what has reached it, and has the client read its messages, update its battle and
 * perhaps play. Clients and hub draw their chances from seeded generators, so a battle that came
 * apart can be played again to look at the tick where it did.
 */
#include "tools/battle/Room.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Clock.h"

namespace battle {

namespace {

// No battle of the tables lasts that long, however slow its members are.
constexpr double stuckAfter = 1800;

}

class Room::Client : public StandIn {
public:
  // bot_ is built with a draw from random_, so random_ must stay declared before it. line_ stays
  // valid while others join, because the hub's deque only grows at its end.
  Client(SimulatedHub& hub, BattleStart start, int64_t id, uint32_t seed)
      : hub_(hub), line_(hub.Join()), random_(seed), bot_(id, seed, Chance(3)) {
    start.SelfId = id;
    line_.id = id;
    line_.delay = Fraction() * 0.15;
    line_.jitter = Fraction() * 0.1;
    line_.onCommand = [this](auto& command) { CommandRelay::ReceiveBattleCommand(battle.get(), command); };
    line_.onHarmonize = [this](auto& progress) { battle->Harmonize(progress); };
    double rates[] = {30, 30, 60, 20, 12};
    frame_ = 1 / rates[random_() % 5];
    isReady = Begin(std::move(start));
    // Members don't come at once.
    nextFrame = Fraction() * 2;
    if (isReady) battle->Start();
  }

  void Frame(double now) {
    now_ = now;
    nextFrame = now + frame_;
    if (Chance(900)) nextFrame += Fraction() * 4; // the device is busy
    if (Chance(1500)) hub_.Break(line_, now, now + Fraction() * 5);

    SimulatedHub::Deliver(line_, now);
    battle->Update();
    // Zero means that no announcement is on. One made at 12.0 is over in the first frame at or
    // after 15.0.
    if (announcedUntil_ > 0 && now >= announcedUntil_) {
      battle->Start();
      announcedUntil_ = 0;
    }
    if (!Present()) return;
    hasEnded = battle->IsEnd();
    if (hasEnded) {
      end = fmt::format("{} in wave {} with life {}", base::EnumText(battle->Condition),
                        battle->CurrentWaveIndex(), battle->LifeCount());
    } else if (Chance(10)) {
      if (auto input = bot_.Play(*battle)) battle->入力管理.入力確定.push_back(*input);
    }
  }

  void Call入力共有(const 入力& input) override {
    if (auto command = CommandRelay::ToCommand(input, line_.id, false))
      hub_.SendCommand(line_, command, now_);
  }
  // The clock stands still for it.
  void AnnounceWave() override {
    battle->End();
    announcedUntil_ = now_ + 3;
  }
  void Call時刻合わせ() override { hub_.Harmonize(line_, now_); }

  double nextFrame = 0;
  bool isReady = false;
  bool hasEnded = false;
  std::string end;

private:
  double Fraction() { return double(random_()) / double(std::mt19937::max()); }
  // Once in so many times.
  bool Chance(uint32_t times) { return random_() % times == 0; }

  SimulatedHub& hub_;
  SimulatedHub::Member& line_;
  std::mt19937 random_;
  Bot bot_;
  double frame_ = 0;
  double now_ = 0;
  double announcedUntil_ = 0;
};

// Room declares its Standstill first, so the clock stands before a client is built and until the
// last is gone. The second room in Cause finds speed 0 and puts 0 back.
Room::Standstill::Standstill() : speed_(base::Clock::Speed()) { base::Clock::SetSpeed(0); }
Room::Standstill::~Standstill() { base::Clock::SetSpeed(speed_); }

Room::Room(const BattleStart& start, uint32_t seed) : start_(start), seed_(seed), hub_(seed) {
  for (auto& [id, member] : start.RoomMembers) {
    clients_.push_back(std::make_unique<Client>(hub_, start, id, seed * 31 + uint32_t(id)));
  }
}

Room::~Room() = default;

std::string Room::Play() {
  auto fault = Run();
  return fault.empty() ? Compare() : fault;
}

std::string Room::Run() {
  if (!std::ranges::all_of(clients_, &Client::isReady)) return "this battle can't be fought";
  double now = 0;
  for (;;) {
    Client* next = nullptr;
    // A frame always sets the next one later than itself, so the earliest is never before now and
    // the clock never steps back.
    for (auto& client : clients_) {
      if (!client->hasEnded && (!next || client->nextFrame < next->nextFrame)) next = client.get();
    }
    if (!next) return {};
    if (next->nextFrame > stuckAfter) return "the battle got stuck";
    base::Clock::Advance(base::TimeSpan::FromSeconds(next->nextFrame - now));
    now = next->nextFrame;
    hub_.Work(now);
    next->Frame(now);
  }
}

std::string Room::Compare() const {
  auto& first = *clients_.front();
  for (std::size_t i = 1; i < clients_.size(); ++i) {
    auto& other = *clients_[i];
    auto [a, b] = std::ranges::mismatch(first.marks, other.marks);
    // If the first unequal marks are of ticks 100 and 150, tick 100 is looked at. If one list
    // merely goes on longer, there is no such pair and only the two ends are told.
    if (a != first.marks.end() && b != other.marks.end()) return Cause(std::min(a->tick, b->tick), i);
    if (first.marks.size() != other.marks.size() || first.end != other.end)
      return fmt::format("{} beside {}", first.end, other.end);
  }
  return {};
}

std::string Room::Cause(int64_t tick, std::size_t other) const {
  // The same seed brings the same battle: it is played again, and that tick looked at.
  Room again(start_, seed_);
  // Must be set before Run. The clients are built in the same order again, so the index still
  // means the same member.
  for (auto& client : again.clients_) client->watchedTick = tick;
  again.Run();
  auto difference = FirstDifference(again.clients_.front()->watched, again.clients_[other]->watched);
  return fmt::format("tick {}: {}", tick, difference);
}

}
