#include "server/Battles/BattleRooms.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

// Longer than the three attempts that a device makes to come back.
constexpr auto LostLimit = base::TimeSpan::FromMinutes(1);
// はじめての見回り, which new players fight with companions of the game's own.
constexpr int64_t LessonBattleId = 9001;
constexpr int32_t StainKinds = 3;

[[noreturn]] void RefuseRoom(const char* reason) { throw Refusal(FailedPrecondition, reason); }

}

BattleRooms::Held BattleRooms::RoomOf(int64_t userId) {
  std::unique_lock lock(mutex_);
  auto found = roomOfUser_.find(userId);
  if (found == roomOfUser_.end()) throw Refusal(NotFound, "ルームに入っていません。");
  return {std::move(lock), found->second};
}

BattleRooms::Held BattleRooms::LobbyOf(int64_t userId) {
  auto room = RoomOf(userId);
  if (room->IsInBattle()) RefuseRoom("バトルはもう始まっています。");
  return room;
}

void BattleRooms::Sweep() {
  auto limit = base::Clock::UtcNow() - LostLimit;
  std::vector<int64_t> gone;
  for (auto& [id, room] : rooms_) {
    bool isPlaying = room->IsInBattle() &&
                     std::ranges::any_of(room->members, [](auto& member) { return bool(member.peer); });
    for (auto& member : room->members) {
      if (!isPlaying && !member.peer && member.lostAt < limit) gone.push_back(member.info->UserId);
    }
  }
  for (auto userId : gone) Leave(userId);
}

List<Ref<BattleInfo>> BattleRooms::BattlesFor(int64_t userId, int64_t circleId) const {
  circles_.GetAsMember(circleId, userId);
  return raids_.BattlesOf(circleId);
}

RoomListInfo BattleRooms::List(int64_t userId, int64_t circleId) {
  circles_.GetAsMember(circleId, userId);
  std::lock_guard lock(mutex_);
  Sweep();
  RoomListInfo list{VORN::List<Ref<RoomInfo>>::Empty()};
  for (auto& [id, room] : rooms_) {
    if (room->isFinished) continue;
    if (room->circleId == circleId) {
      list.List.push_back(room->Info());
    } else if (room->isOpen && !room->IsInBattle() && !room->IsFull()) {
      list.IsExistExternalRoom = true;
    }
  }
  return list;
}

Ref<RoomInfo> BattleRooms::Get(const Text& roomId) {
  std::lock_guard lock(mutex_);
  auto room = rooms_.find(roomId);
  if (room == rooms_.end()) throw Refusal(NotFound, "ルームが見つかりません。");
  return room->second->Info();
}

void BattleRooms::FillDeck(RoomMember& member, int64_t deckId) const {
  auto owned = possessions_.Get(member.UserId);
  auto deck = FindBy(owned.Decks, &UserDeckInfo::Id, deckId);
  if (!deck) throw Refusal(NotFound, "デッキが見つかりません。");
  member.UserCharacterCardInfo = VORN::List<Ref<UserCardInfo>>::Empty();
  member.UserTacticsCardInfo = VORN::List<Ref<UserTacticsCardInfo>>::Empty();
  for (auto* row : {&deck->ShortRangeCardIds, &deck->LongRangeCardIds}) {
    for (auto id : *row) {
      auto card = FindBy(owned.Cards, &UserCardInfo::Id, id);
      if (card) member.UserCharacterCardInfo.push_back(card);
    }
  }
  for (auto id : deck->TacticsCardIds) {
    if (auto card = FindBy(owned.TacticsCards, &UserTacticsCardInfo::Id, id))
      member.UserTacticsCardInfo.push_back(card);
  }
  if (member.UserCharacterCardInfo.empty()) RefuseRoom("デッキに隊員がいません。");
  auto favorite = FindBy(member.UserCharacterCardInfo, &UserCardInfo::Id, deck->FavoriteCardId);
  if (!favorite) favorite = member.UserCharacterCardInfo[0];
  member.FavoriteCaracterCardId = favorite->CharacterCardId;
}

BattleRoom::Member BattleRooms::MakeMember(HubPeer& peer, int64_t circleId, int64_t deckId) const {
  auto user = players_.Get(peer.caller.userId).Info;
  RoomMember member;
  member.UserId = peer.caller.userId;
  member.Name = user->Name;
  member.ProfileIconId = user->ProfileIconId;
  member.ProfileIconFrameId = user->ProfileIconFrameId;
  member.HonnerId = user->HonorId;
  FillDeck(member, deckId);
  return {.info = member, .circleId = circleId, .peer = peer.shared_from_this()};
}

Ref<RoomInfo> BattleRooms::Enter(const Room& room, BattleRoom::Member member) {
  auto userId = member.info->UserId;
  Leave(userId);
  rooms_[room->id] = room;
  roomOfUser_[userId] = room;
  room->Add(std::move(member));
  return room->Info();
}

Ref<RoomInfo> BattleRooms::Create(HubPeer& peer, int64_t circleId, const BattleInfo& battle, int64_t deckId) {
  auto isSame = [&](auto& offered) {
    return offered->SeasonId == battle.SeasonId && offered->StageId == battle.StageId &&
           offered->BattleId == battle.BattleId && offered->IsBossBattle == battle.IsBossBattle;
  };
  if (!std::ranges::any_of(BattlesFor(peer.caller.userId, circleId), isSame))
    RefuseRoom("このバトルにはいま挑戦できません。");
  auto member = MakeMember(peer, circleId, deckId);
  member.info->IsRoomMaster = true;
  std::lock_guard lock(mutex_);
  return Enter(std::make_shared<BattleRoom>(circleId, battle), std::move(member));
}

Ref<RoomInfo> BattleRooms::CreateLesson(HubPeer& peer) {
  auto owned = possessions_.Get(peer.caller.userId);
  auto member = MakeMember(peer, 0, owned.Decks.empty() ? 0 : owned.Decks[0]->Id);
  member.info->IsRoomMaster = true;
  std::lock_guard lock(mutex_);
  return Enter(std::make_shared<BattleRoom>(0, BattleInfo{.BattleId = LessonBattleId}), std::move(member));
}

Ref<RoomInfo> BattleRooms::Join(HubPeer& peer, const Text& roomId, int64_t deckId) {
  std::lock_guard lock(mutex_);
  Sweep();
  auto found = rooms_.find(roomId);
  if (found == rooms_.end()) throw Refusal(NotFound, "ルームが見つかりません。");
  auto room = found->second;
  circles_.GetAsMember(room->circleId, peer.caller.userId);
  if (auto* member = room->Find(peer.caller.userId)) {
    // The game was started anew and knows of no room to return to.
    if (!room->IsInBattle()) member->peer = peer.shared_from_this();
    return room->Info();
  }
  if (room->IsInBattle()) RefuseRoom("バトルはもう始まっています。");
  if (room->IsFull()) RefuseRoom("ルームは満員です。");
  return Enter(room, MakeMember(peer, room->circleId, deckId));
}

Ref<RoomInfo> BattleRooms::JoinOpen(HubPeer& peer, int64_t circleId, int64_t deckId) {
  circles_.GetAsMember(circleId, peer.caller.userId);
  std::lock_guard lock(mutex_);
  Sweep();
  for (auto& [id, room] : rooms_) {
    // Entering one's own room would break it up first.
    auto* member = room->Find(peer.caller.userId);
    if (member && member->info->IsRoomMaster) continue;
    if (room->isOpen && room->circleId != circleId && !room->IsInBattle() && !room->IsFull())
      return Enter(Room(room), MakeMember(peer, circleId, deckId));
  }
  throw Refusal(NotFound, "救難信号を出しているルームはもうありません。");
}

void BattleRooms::Leave(int64_t userId) {
  std::lock_guard lock(mutex_);
  auto found = roomOfUser_.find(userId);
  if (found == roomOfUser_.end()) return;
  auto room = found->second;
  roomOfUser_.erase(found);
  bool wasMaster = room->Find(userId)->info->IsRoomMaster;
  room->Remove(userId);
  if (room->members.empty()) {
    rooms_.erase(room->id);
  } else if (room->IsInBattle()) {
    room->StartWhenReady();
    SettleWhenOver(*room);
  } else if (wasMaster) {
    for (auto& member : room->members) roomOfUser_.erase(member.info->UserId);
    rooms_.erase(room->id);
    room->Push(IMultiBattleHubReceiver::OnBreakUp, room->Info());
  }
}

void BattleRooms::Lose(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  auto found = roomOfUser_.find(peer.caller.userId);
  if (found == roomOfUser_.end()) return;
  auto room = found->second;
  auto* member = room->Find(peer.caller.userId);
  // Who has come back over a new connection doesn't lose it with the old one.
  if (member->peer.get() != &peer) return;
  member->peer = nullptr;
  member->lostAt = base::Clock::UtcNow();
  if (!room->IsInBattle()) return;
  room->StartWhenReady();
  SettleWhenOver(*room);
}

void BattleRooms::Return(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  auto found = roomOfUser_.find(peer.caller.userId);
  // Whoever still looks at a lobby learns that it is no more; others don't listen.
  if (found == roomOfUser_.end())
    return peer.Push(IMultiBattleHubReceiver::OnBreakUp, Ref<RoomInfo>(RoomInfo()));
  found->second->Return(*found->second->Find(peer.caller.userId), peer.shared_from_this());
}

Ref<RoomInfo> BattleRooms::Invite(int64_t userId, const VORN::List<int64_t>& targets) {
  auto room = LobbyOf(userId);
  auto circle = circles_.GetAsMember(room->circleId, userId);
  auto invited = VORN::List<Ref<InvitedMember>>::Empty();
  for (auto target : targets) {
    if (!circle.FindMember(target)) throw Refusal(NotFound, "メンバーが見つかりません。");
    bool isThere = room->Find(target) || FindBy(room->invited, &InvitedMember::UserId, target);
    if (isThere) continue;
    auto user = chat_.UserOf(target);
    InvitedMember member;
    member.UserId = target;
    member.Name = user.Name;
    member.ProfileIconId = user.ProfileIconId;
    member.ProfileIconFrameId = user.ProfileIconFrameId;
    invited.push_back(member);
    room->invited.push_back(invited.back());
  }
  if (!invited.empty()) room->Push(IMultiBattleHubReceiver::OnInviteUser, invited);
  return room->Info();
}

Ref<RoomInfo> BattleRooms::CancelInvite(int64_t userId, int64_t target) {
  auto room = LobbyOf(userId);
  if (auto member = FindBy(room->invited, &InvitedMember::UserId, target)) {
    std::erase(room->invited, member);
    room->Push(IMultiBattleHubReceiver::OnCanceledInviteUser, member);
  }
  return room->Info();
}

Ref<RoomInfo> BattleRooms::Kick(int64_t userId, int64_t target) {
  auto room = LobbyOf(userId);
  room->CheckMaster(userId);
  auto* member = room->Find(target);
  if (!member || target == userId) throw Refusal(NotFound, "メンバーが見つかりません。");
  room->Push(IMultiBattleHubReceiver::OnKick, member->info);
  Leave(target);
  return room->Info();
}

Ref<RoomInfo> BattleRooms::VoteKick(int64_t userId, int64_t target, bool isFor) {
  auto room = LobbyOf(userId);
  auto* member = room->Find(target);
  if (!member || target == userId) throw Refusal(NotFound, "メンバーが見つかりません。");
  if (isFor) {
    member->kickVotes.insert(userId);
  } else {
    member->kickVotes.erase(userId);
  }
  auto info = member->info;
  info->IsKickVoted = !member->kickVotes.empty();
  room->Push(info->IsKickVoted ? IMultiBattleHubReceiver::OnVoteKickUser
                               : IMultiBattleHubReceiver::OnCancelVoteKick,
             info);
  return room->Info();
}

void BattleRooms::SetReady(int64_t userId, bool isReady) {
  auto room = LobbyOf(userId);
  auto info = room->Find(userId)->info;
  info->IsRoomReady = isReady;
  room->Push(IMultiBattleHubReceiver::OnRoomReady, info);
}

void BattleRooms::ChangeDeck(int64_t userId, int64_t deckId) {
  auto room = LobbyOf(userId);
  auto info = room->Find(userId)->info;
  FillDeck(*info, deckId);
  room->Push(IMultiBattleHubReceiver::OnChangeDeck, info);
}

static void CheckAllReady(const BattleRoom& room) {
  if (!std::ranges::all_of(room.members, [](auto& member) { return member.info->IsRoomReady; }))
    RefuseRoom("準備ができていないメンバーがいます。");
}

void BattleRooms::Sortie(int64_t userId) {
  auto room = LobbyOf(userId);
  room->CheckMaster(userId);
  CheckAllReady(*room);
  room->Push(IMultiBattleHubReceiver::OnSendMission, room->Info());
}

void BattleRooms::OpenToOthers(int64_t userId) {
  auto room = LobbyOf(userId);
  room->CheckMaster(userId);
  room->isOpen = true;
  room->invited.clear();
  room->Push(IMultiBattleHubReceiver::OnChangeExternalMatching, room->Info());
}

void BattleRooms::CallForHelp(int64_t userId) {
  auto room = LobbyOf(userId);
  auto text = fmt::format("{}さんが助けを求めています！", room->Find(userId)->info->Name);
  chat_.Announce(room->circleId, userId, text, SystemMessageDesignType::HelpAppeal);
}

void BattleRooms::Stamp(int64_t userId, int64_t stampId) {
  possessions_.CheckStamp(userId, stampId);
  auto room = RoomOf(userId);
  room->Push(IMultiBattleHubReceiver::OnReceivedStamp, room->Find(userId)->info, stampId);
}

Ref<BattleData> BattleRooms::ToBattle(int64_t userId) {
  auto room = RoomOf(userId);
  if (!room->IsInBattle()) Begin(*room);
  return room->data;
}

void BattleRooms::Begin(BattleRoom& room) const {
  CheckAllReady(room);
  auto* battle = MasterDataCollection::FindBattle(room.battle.BattleId);
  auto* operation = battle ? MasterDataCollection::FindOperation(battle->operationId) : nullptr;
  if (!operation) RefuseRoom("バトルが見つかりません。");
  BattleData data{.CurrentBoosHp = room.circleId ? raids_.Get(room.circleId).BossHp : 0,
                  .BattleId = battle->id,
                  .Difficulty = battle->difficultyLevel,
                  .WaveInfoList = VORN::List<Ref<WaveInfo>>::Empty()};
  for (auto groupId : operation->WaveGroups()) {
    auto* group = groupId > 0 ? MasterDataCollection::FindWaveGroup(groupId) : nullptr;
    if (!group) continue;
    std::vector<int32_t> waves;
    std::ranges::copy_if(group->WaveIds(), std::back_inserter(waves), [](int32_t id) { return id > 0; });
    if (waves.empty()) continue;
    auto drawn = base::Random::Between(size_t(0), waves.size());
    WaveInfo wave{.WaveId = waves[size_t(drawn)], .StainTypes = VORN::List<int32_t>::Empty()};
    for (int i = 0; i < 2; ++i) wave.StainTypes.push_back(int32_t(base::Random::Between(0, StainKinds)));
    data.WaveInfoList.push_back(wave);
  }
  if (battle->stamina > 0 && room.circleId) {
    database_.Change([&] {
      for (auto& member : room.members)
        circles_.SpendStamina(member.circleId, member.info->UserId, battle->stamina);
    });
  }
  room.data = data;
}

void BattleRooms::BattleReady(int64_t userId) {
  auto room = RoomOf(userId);
  if (!room->IsInBattle()) RefuseRoom("バトルはまだ始まっていません。");
  room->Find(userId)->isBattleReady = true;
  room->StartWhenReady();
}

void BattleRooms::Send(int64_t userId, const Ref<BattleCommandBase>& command) {
  if (!command) throw Refusal(InvalidArgument, "操作が正しくありません。");
  auto room = RoomOf(userId);
  // In the lesson the player's device also acts for the two companions, -1 and -2.
  bool isCompanion = !room->circleId && (command->UserId == -1 || command->UserId == -2);
  room->Relay(isCompanion ? command->UserId : userId, command);
}

ProgressData BattleRooms::Harmonize(int64_t userId) { return RoomOf(userId)->Progress(); }

void BattleRooms::End(HubPeer& peer, const Ref<UserSimulationData>& summary) {
  auto isPresent = [](auto& tally) { return bool(tally); };
  if (!summary || !std::ranges::all_of(summary->UserData, isPresent))
    throw Refusal(InvalidArgument, "バトルの結果が正しくありません。");
  auto room = RoomOf(peer.caller.userId);
  if (!room->IsInBattle()) RefuseRoom("バトルはまだ始まっていません。");
  auto& member = *room->Find(peer.caller.userId);
  if (member.result) return peer.Push(IMultiBattleHubReceiver::OnToBattleResult, member.result);
  member.summary = summary;
  SettleWhenOver(*room);
}

void BattleRooms::SettleWhenOver(BattleRoom& room) const {
  auto summary = room.isFinished ? nullptr : room.AgreedSummary();
  if (!summary) return;
  auto results = results_.Settle(room, *summary);
  room.isFinished = true;
  for (auto& member : room.members) {
    member.result = results[member.info->UserId];
    if (member.peer) member.peer->Push(IMultiBattleHubReceiver::OnToBattleResult, member.result);
  }
  if (room.circleId) watch_.Tell(room.circleId);
}

}
