// The rooms are called as the hubs call them, but without sockets: the sanitizer can't see into gRPC.

#include <atomic>
#include <random>
#include <thread>

#include <gtest/gtest.h>

#include "tests/server/Battlefield.h"

using namespace VORN;

namespace {

using Receiver = IMultiBattleHubReceiver;

// Counts what it hears.
struct Peer : server::HubPeer {
  explicit Peer(int64_t userId) : HubPeer({.userId = userId}) {}

  // A push is an array of the method's id and then its argument, so the reads must keep this
  // order.
  void Send(std::string frame) override {
    Unpacker push(frame);
    push.ReadArray();
    auto id = push.Read<int32_t>();
    if (id == Receiver::OnToBattleResult.id) ++results;
    if (id == Receiver::OnError.id) ++errors;
    if (id != Receiver::ReceiveBattleCommand.id) return;
    // From the first again, or the next.
    auto number = push.Read<Ref<BattleCommandBase>>()->SequenceNo;
    // The exchange takes the old number and stores the new one in a single step. After 7, both 8
    // and 1 pass, while 9 means a gap and a second 7 a repeat. The first command heard must be
    // number 1, as the count starts from 0.
    auto last = lastNumber.exchange(number);
    EXPECT_TRUE(number == 1 || number == last + 1) << number << " after " << last;
  }
  void Disconnect() override {}

  // Atomic, since pushes come in on whichever thread acts in the room, while other threads act for
  // the same peer.
  std::atomic<int32_t> lastNumber = 0, results = 0, errors = 0;
};

struct RoomThreads : testing::Test {
  static constexpr int64_t Players = 6, CircleId = 1;

  RoomThreads() {
    // Time stands still from here and moves only by Advance, so a slow run under the sanitizer
    // can't end anybody's time by itself.
    base::Clock::SetSpeed(0);
    for (int64_t id = 1; id <= Players; ++id) {
      local.accounts.Create(fmt::format("{:036}", id), std::to_string(id), UserGender::Man);
      local.circles.Welcome(id);
      peers.push_back(std::make_shared<Peer>(id));
      local.watch.Enter(*peers.back());
      local.chat.Enter(*peers.back());
    }
  }
  // The clock belongs to the whole process, so later tests need it running again.
  ~RoomThreads() override { base::Clock::SetSpeed(1); }

  int64_t DeckOf(const Peer& peer) { return local.possessions.Get(peer.UserId()).Decks[0]->Id; }
  RoomInfo Create(Peer& peer) {
    return rooms.Create(peer, CircleId, *local.raids.BattlesOf(CircleId)[0], DeckOf(peer));
  }
  // The first three in one battle, the others in a second.
  void StartTwoBattles() {
    // With six players the two spans don't overlap: peers 0 to 2 and peers 3 to 5.
    for (auto party : {std::span(peers).first(3), std::span(peers).last(3)}) {
      auto room = Create(*party[0]);
      for (auto& guest : party.subspan(1)) rooms.Join(*guest, room.RoomId, DeckOf(*guest));
      // The order matters: all are ready before the host sorties, and the lobby is used up to
      // ToBattle, the room after it.
      for (auto& member : party) rooms.LobbyOf(*member)->SetReady(member->UserId(), true);
      rooms.LobbyOf(*party[0])->Sortie(party[0]->UserId());
      rooms.ToBattle(*party[0]);
      for (auto& member : party) rooms.RoomOf(*member)->BattleReady(member->UserId());
    }
  }
  // The player's time in a battle that they have been cut off from ends while the patrol is on its way.
  std::jthread EndTimeOf(Peer& peer) {
    // The tests come here up to 200 times with the same player, so stamina is filled up before
    // each new battle.
    local.circles.RestoreStamina(CircleId, peer.UserId(), 10);
    Create(peer);
    rooms.LobbyOf(peer)->SetReady(peer.UserId(), true);
    rooms.LobbyOf(peer)->Sortie(peer.UserId());
    rooms.ToBattle(peer);
    rooms.Lose(peer);
    // Only the clock moves here. The player's time is found to be over when a patrol looks, and
    // that happens on the other thread while the caller acts.
    base::Clock::Advance(base::TimeSpan::FromMinutes(2));
    // Errors of earlier rounds are forgotten, so that a test can tell what this round alone has
    // brought.
    peer.errors = 0;
    return std::jthread([this] { rooms.Patrol(); });
  }
  // Each player on two threads takes steps by chance, and a refusal is as good as an answer.
  void Race(int count, const std::vector<std::function<void(Peer&)>>& steps) {
    // The threads are joined as this vector goes, at the end of Race. Until then they may use
    // count, steps and peers by reference, but i is copied because the loop changes it.
    std::vector<std::jthread> threads;
    for (size_t i = 0; i < 2 * peers.size(); ++i) {
      threads.emplace_back([&, i] {
        // Seeded by the thread's index, so each thread picks the same steps in every run, though
        // how the threads interleave still differs.
        std::mt19937 random{uint32_t(i)};
        for (int done = 0; done < count; ++done) {
          try {
            // With six peers there are twelve threads, and threads 0 and 6 both act for peer 0. So
            // a player's own calls race each other as well as those of the others.
            steps[random() % steps.size()](*peers[i % peers.size()]);
          } catch (const server::Refusal&) {
          }
        }
      });
    }
  }
  void Pass(base::TimeSpan time) {
    base::Clock::Advance(time);
    rooms.Patrol();
  }

  BattleServer local;
  // Refers into local, which must therefore be declared before it.
  server::BattleRooms& rooms = *local.rooms;
  std::vector<std::shared_ptr<Peer>> peers;
};

TEST_F(RoomThreads, TwoBattlesAreRelayedAndSettledSideBySide) {
  StartTwoBattles();
  Race(150, {[&](Peer& peer) { rooms.Send(peer, CommandRetreat(1)); },
             [&](Peer& peer) { rooms.Send(peer, CommandUseUnitSkill(1)); },
             [&](Peer& peer) { rooms.RoomOf(peer)->Harmonize(peer.UserId()); },
             [&](Peer& peer) { rooms.Lose(peer), rooms.Return(peer); },
             [&](Peer& peer) { rooms.List(peer.UserId(), CircleId); },
             [&](Peer& peer) { rooms.End(peer, UserSimulationData()); },
             [&](Peer&) { Pass(base::TimeSpan::FromMilliseconds(150)); }});
  // Chance may have left somebody without a report, so everybody reports an end once more. The
  // minute that passes then lets the patrol settle what is still open.
  for (auto& peer : peers) rooms.End(*peer, UserSimulationData());
  Pass(base::TimeSpan::FromMinutes(1));
  for (auto& peer : peers) {
    EXPECT_GT(peer->lastNumber, 0);
    EXPECT_GT(peer->results, 0);
  }
}

TEST_F(RoomThreads, WhoeverComesBackAsTheirTimeEndsIsStillInTheBattleOrToldOfItsEnd) {
  auto& peer = *peers[0];
  for (int times = 1; times <= 200; ++times) {
    {
      // Leaving the inner braces joins the patrol, so the checks below see the finished outcome
      // and not one still under way.
      auto patrol = EndTimeOf(peer);
      rooms.Return(peer);
    }
    bool isInBattle = !rooms.List(peer.UserId(), CircleId).List.empty();
    // Either the return came first, and the player is still in the battle and has heard no error,
    // or the patrol did, and exactly one error told them of the end. Both at once, or neither,
    // would be a fault.
    ASSERT_EQ(peer.errors, isInBattle ? 0 : 1);
  }
}

TEST_F(RoomThreads, WhoeverLeavesAsTheirTimeEndsHearsNoMoreOfTheBattle) {
  auto& peer = *peers[0];
  for (int times = 1; times <= 200; ++times) {
    {
      auto patrol = EndTimeOf(peer);
      rooms.Leave(peer);
    }
    // Coming back after leaving must not find the old battle, nor bring a late word of its end.
    rooms.Return(peer);
    ASSERT_EQ(peer.errors, 0);
  }
}

TEST_F(RoomThreads, WhoeverComesAndGoesEndsUpInOneRoomAtMost) {
  auto joinAny = [&](Peer& peer) {
    for (auto& room : rooms.List(peer.UserId(), CircleId).List) {
      // The list may be out of date by the time of the join, as others fill, start or leave the
      // room meanwhile. Race takes the refusal that follows as an answer.
      if (room->RoomState == RoomState::InPreparation) rooms.Join(peer, room->RoomId, DeckOf(peer));
    }
  };
  auto goToBattle = [&](Peer& peer) {
    auto id = peer.UserId();
    local.circles.RestoreStamina(CircleId, id, 10);
    rooms.LobbyOf(peer)->SetReady(id, true);
    rooms.LobbyOf(peer)->Sortie(id);
    rooms.ToBattle(peer);
    rooms.RoomOf(peer)->BattleReady(id);
  };
  // Creating, joining and leaving meet here for one and the same player, since two threads act for
  // each.
  Race(150, {joinAny, goToBattle, [&](Peer& peer) { Create(peer); }, [&](Peer& peer) { rooms.Leave(peer); },
             [&](Peer& peer) { rooms.Lose(peer), rooms.Return(peer); },
             [&](Peer& peer) { rooms.CallForHelp(peer); }, [&](Peer& peer) { rooms.Invite(peer, {1, 2}); },
             [&](Peer& peer) { rooms.ChangeDeck(peer, DeckOf(peer)); },
             [&](Peer&) { Pass(base::TimeSpan::FromSeconds(2)); }});
  for (auto& peer : peers) rooms.Leave(*peer);
  rooms.PrepareEnd();
  EXPECT_TRUE(rooms.List(1, CircleId).List.empty());
  // With everybody gone and the rooms ended, no stake may be left to give back. One that remained
  // would belong to a battle that was dropped without being settled.
  EXPECT_TRUE(server::Stakes(local.world).GiveAllBack().empty()) << "all are settled";
}

}
