// Whatever several clients send, in whatever order: each gets a status, no handler fails, and everybody sees
// the commands of a battle without a gap.
//
// The first byte chooses how far the players have come. Then follow steps of three bytes and a body: who
// acts, what they do, and how long the body is.

#include <cstdlib>

#include <fuzzer/FuzzedDataProvider.h>

#include "base/Log.h"
#include "core/Shared/Hubs/TutorialBattleHub.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/UserService.h"
#include "tests/server/Battlefield.h"

using namespace VORN;

namespace {

using Multi = IMultiBattleHub;
using Tutorial = ITutorialBattleHub;

// The last is a tutee, and of another circle.
constexpr int64_t Players = 4, Tutee = Players;

void Require(bool holds) {
  if (!holds) std::abort();
}

// A handler that has failed tells no reason.
void CheckStatus(const Vorn::RpcStatus& status) { Require(status.Code != 0 && !status.Detail.empty()); }

struct Peer : server::HubPeer {
  using HubPeer::HubPeer;

  void Send(std::string frame) override {
    Unpacker push(frame);
    push.ReadArray();
    if (push.Read<int32_t>() != IMultiBattleHubReceiver::ReceiveBattleCommand.id) return;
    // From the first again, or the next.
    auto number = push.Read<Ref<BattleCommandBase>>()->SequenceNo;
    Require(number == 1 || !lastNumber || number == *lastNumber + 1);
    lastNumber = number;
  }
  void Disconnect() override {}

  std::optional<int32_t> lastNumber;
};

// The whole server but its sockets.
class Everything : BattleServer {
public:
  Everything() {
    base::Log::SetLevel(base::LogLevel(int(base::LogLevel::Error) + 1));
    base::Clock::SetSpeed(0);
    for (int64_t id = 1; id <= Players; ++id) {
      accounts.Create(fmt::format("{:036}", id), std::to_string(id), UserGender::Man);
      if (id != Tutee) circles.Welcome(id);
    }
    circles.Found("other", CircleType::Normal, Tutee);
    MakeTutee(Tutee);
    // A second passes for each byte of the body.
    steps_.push_back([this](int64_t, std::string_view body) {
      base::Clock::Advance(base::TimeSpan::FromSeconds(double(body.size())));
      rooms->Patrol();
    });
    // Both battle hubs twice, since they have the most to go wrong.
    AddHubs<Multi, Tutorial, Multi, Tutorial, IChatHub, ICircleRaidHub>();
    AddServices<IRegistrationService, IAuthenticationService, IUserService, ICardService, ICharacterService,
                ICircleService, IBadgeService, IDirectMessageSettingService>();
  }

  void Run(FuzzedDataProvider input) {
    // The season never ends, stamina is there, and every throttle has rested.
    base::Clock::Advance(base::TimeSpan::FromMinutes(5));
    base::Clock::SetUtcNow(today_);
    Open(Take(input) % 4);
    while (input.remaining_bytes()) {
      int64_t userId = Take(input) % Players + 1;
      auto& step = steps_[Take(input) % steps_.size()];
      step(userId, input.ConsumeBytesAsString(Take(input) % 64));
    }
    for (int64_t id = 1; id <= Players; ++id) {
      Call(id, Multi::LeaveRoomAsync), Call(id, Tutorial::LeaveRoomAsync);
      circles.RestoreStamina(circles.JoinedBy(id)[0].Info->Id, id, 10);
    }
    while (!peers_.empty()) Drop(peers_.begin()->first);
    // No battle goes on into the next run.
    rooms->PrepareEnd();
    rooms->Patrol();
  }

private:
  // A hub's name, and who is on it.
  using Line = std::pair<std::string, int64_t>;

  static uint8_t Take(FuzzedDataProvider& input) {
    auto byte = input.ConsumeBytes<uint8_t>(1);
    return byte.empty() ? 0 : byte[0];
  }

  // Nowhere, in a lobby, ready to go, or on the field.
  void Open(int stage) {
    auto battles = raids.BattlesOf(1);
    if (stage == 0 || battles.empty()) return;
    auto deckOf = [&](int64_t id) { return possessions.Get(id).Decks[0]->Id; };
    Call(1, Multi::CreateRoomAndJoinAsync, 1, battles[0], deckOf(1));
    for (auto& room : rooms->List(1, 1).List) Call(2, Multi::JoinRoomAsync, room->RoomId, deckOf(2));
    Call(Tutee, Tutorial::CreateRoomAndJoinAsync);
    auto all = [&](auto& inRaid, auto& inTutorial) {
      Call(1, inRaid), Call(2, inRaid), Call(Tutee, inTutorial);
    };
    if (stage == 1) return;
    all(Multi::RoomReadyAsync, Tutorial::RoomReadyAsync);
    all(Multi::SendMissionAsync, Tutorial::SendMissionAsync);
    if (stage == 2) return;
    all(Multi::ToBattleAsync, Tutorial::ToBattleAsync);
    all(Multi::BattleReadyAsync, Tutorial::BattleReadyAsync);
  }

  template <class Row, class... Arguments>
  void Call(int64_t userId, const Row& row, const Arguments&... arguments) {
    Answer({std::string(Row::Contract::Name), userId}, row.id, row.Request(arguments...));
  }
  void Answer(const Line& line, int32_t methodId, std::string_view body) {
    auto& peer = peers_[line];
    if (!peer) peer = std::make_shared<Peer>(server::Caller{line.second, {}}, hubs.Find(line.first)->name);
    // Whoever speaks over another connection may take the pushes there.
    if (methodId == Multi::BattleEndAsync.id) peer->lastNumber.reset();
    auto frame = hubs.Find(line.first)->Answer(*peer, Vorn::HubFrame::Call(1, methodId, body), failures);
    Unpacker answer(frame);
    if (answer.ReadArray() != 4) return;
    answer.Skip();
    CheckStatus({answer.Read<int32_t>(), answer.Read<Text>()});
  }
  void Drop(Line line) {
    if (auto peer = peers_.extract(line)) hubs.Find(line.first)->left(*peer.mapped());
  }

  template <class... Contracts> void AddHubs() { (AddHub<Contracts>(), ...); }
  template <class Contract> void AddHub() {
    std::string name(Contract::Name);
    Contract::ForEachMethod([&](auto& row) {
      steps_.push_back([this, name, id = row.id](int64_t userId, std::string_view body) {
        Answer({name, userId}, id, body.empty() ? Pack(Nil()) : body);
      });
    });
    steps_.push_back([this, name](int64_t userId, std::string_view) { Drop({name, userId}); });
  }
  template <class... Contracts> void AddServices() {
    auto add = [&](auto& row) {
      // It has nothing to read, and hashing its password would take most of the time.
      if (row.name == IUserService::DeleteUserAsync.name) return;
      steps_.push_back([this, path = row.Path()](int64_t userId, std::string_view body) {
        try {
          services.Answer(path, {userId, {}}, body);
        } catch (...) {
          CheckStatus(server::SortFailure(path));
        }
      });
    };
    (Contracts::ForEachMethod(add), ...);
  }

  const base::DateTime today_ = base::Clock::UtcNow();
  std::vector<std::function<void(int64_t userId, std::string_view body)>> steps_;
  std::map<Line, std::shared_ptr<Peer>> peers_;
};

}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static Everything server;
  server.Run({data, size});
  return 0;
}
