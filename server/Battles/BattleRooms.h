#pragma once

// All rooms, and who is in which. Rooms live as long as somebody is in them, and not beyond the server; what
// comes of a battle is kept.

#include <mutex>

#include "server/Battles/RaidWatch.h"
#include "server/Battles/Results.h"
#include "server/Chat/Chat.h"

namespace server {

class BattleRooms {
public:
  BattleRooms(Database& database, const Players& players, const Circles& circles,
              const Possessions& possessions, const Raids& raids, RaidWatch& watch, Chat& chat)
      : database_(database), players_(players), circles_(circles), possessions_(possessions), raids_(raids),
        watch_(watch), chat_(chat), results_(database, players, possessions, raids) {}

  // What a circle's members see and may fight.
  VORN::RoomListInfo List(int64_t userId, int64_t circleId);
  VORN::List<VORN::Ref<VORN::BattleInfo>> BattlesFor(int64_t userId, int64_t circleId) const;
  VORN::Ref<VORN::RoomInfo> Get(const base::Text& roomId);

  // Into a room, out of the one before.
  VORN::Ref<VORN::RoomInfo> Create(HubPeer& peer, int64_t circleId, const VORN::BattleInfo& battle,
                                   int64_t deckId);
  VORN::Ref<VORN::RoomInfo> CreateLesson(HubPeer& peer);
  VORN::Ref<VORN::RoomInfo> Join(HubPeer& peer, const base::Text& roomId, int64_t deckId);
  VORN::Ref<VORN::RoomInfo> JoinOpen(HubPeer& peer, int64_t circleId, int64_t deckId);
  void Leave(int64_t userId);
  // The connection has ended; its player may come back.
  void Lose(HubPeer& peer);
  void Return(HubPeer& peer);

  // The lobby. All of these refuse whoever is in no room, and most of them once the battle has begun.
  VORN::Ref<VORN::RoomInfo> Invite(int64_t userId, const VORN::List<int64_t>& targets);
  VORN::Ref<VORN::RoomInfo> CancelInvite(int64_t userId, int64_t target);
  VORN::Ref<VORN::RoomInfo> Kick(int64_t userId, int64_t target);
  VORN::Ref<VORN::RoomInfo> VoteKick(int64_t userId, int64_t target, bool isFor);
  void SetReady(int64_t userId, bool isReady);
  void ChangeDeck(int64_t userId, int64_t deckId);
  void Sortie(int64_t userId);
  void OpenToOthers(int64_t userId);
  void CallForHelp(int64_t userId);
  void Stamp(int64_t userId, int64_t stampId);

  // The battle.
  VORN::Ref<VORN::BattleData> ToBattle(int64_t userId);
  void BattleReady(int64_t userId);
  void Send(int64_t userId, const VORN::Ref<VORN::BattleCommandBase>& command);
  VORN::ProgressData Harmonize(int64_t userId);
  void End(HubPeer& peer, const VORN::Ref<VORN::UserSimulationData>& summary);

private:
  using Room = std::shared_ptr<BattleRoom>;

  // A room, and the right to use it.
  struct Held {
    std::unique_lock<std::recursive_mutex> lock;
    Room room;
    BattleRoom* operator->() const { return room.get(); }
    BattleRoom& operator*() const { return *room; }
  };
  Held RoomOf(int64_t userId);
  // Refuses once the battle has begun.
  Held LobbyOf(int64_t userId);
  BattleRoom::Member MakeMember(HubPeer& peer, int64_t circleId, int64_t deckId) const;
  void FillDeck(VORN::RoomMember& member, int64_t deckId) const;
  VORN::Ref<VORN::RoomInfo> Enter(const Room& room, BattleRoom::Member member);
  void Begin(BattleRoom& room) const;
  void SettleWhenOver(BattleRoom& room) const;
  // Gives up those who have been cut off for too long.
  void Sweep();

  Database& database_;
  const Players& players_;
  const Circles& circles_;
  const Possessions& possessions_;
  const Raids& raids_;
  RaidWatch& watch_;
  Chat& chat_;
  const Results results_;

  std::recursive_mutex mutex_;
  std::map<base::Text, Room> rooms_;
  std::map<int64_t, Room> roomOfUser_;
};

void RegisterBattles(Hubs& hubs, BattleRooms& rooms);
// How the raid of a circle stands.
void RegisterRaids(Hubs& hubs, RaidWatch& watch, const Raids& raids, const Circles& circles);

}
