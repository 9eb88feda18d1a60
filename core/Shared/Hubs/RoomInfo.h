#pragma once

// A battle room: up to three members who get ready together, those whom they invited, and what starts their
// battle.

#include "core/Shared/Services/CardInfo.h"

namespace VORN {

ENUM(RoomState, InPreparation, InBattle)

struct BattleInfo {
  int64_t SeasonId = 0;
  int64_t StageId = 0;
  int64_t BattleId = 0;
  bool IsBossBattle = false;
  FIELDS(SeasonId, StageId, BattleId, IsBossBattle)
};

// What a new room may play.
struct BattleGroupInfo {
  ::VORN::List<Ref<BattleInfo>> List;
  FIELDS(List)
};

struct RoomMember;
struct InvitedMember;

struct MemberBase {
  int64_t UserId = 0;
  Text Name;
  int64_t ProfileIconId = 0;
  int64_t ProfileIconFrameId = 0;
  // The member's place in the lobby, 0 to 2.
  int32_t JoinIndex = 0;

  virtual ~MemberBase() = default;
  UNION(MemberBase, RoomMember, InvitedMember)
  FIELDS(UserId, Name, ProfileIconId, ProfileIconFrameId, JoinIndex)
};

struct RoomMember : MemberBase {
  bool IsRoomReady = false;
  bool IsKickVoted = false;
  // The cards of the deck that the member brings; every client makes the same units of them.
  List<Ref<UserCardInfo>> UserCharacterCardInfo;
  List<Ref<UserTacticsCardInfo>> UserTacticsCardInfo;
  // A character card's id in the tables; that card's figure stands for the member.
  int64_t FavoriteCaracterCardId = 0;
  int64_t HonnerId = 0;
  bool IsRoomMaster = false;
  BASE(MemberBase)
  FIELDS(IsRoomReady, IsKickVoted, UserCharacterCardInfo, UserTacticsCardInfo, FavoriteCaracterCardId,
         HonnerId, IsRoomMaster)
};

struct InvitedMember : MemberBase {
  BASE(MemberBase)
};

struct RoomInfo {
  // All members draw the battle's random numbers from it.
  Text RoomId;
  Ref<::VORN::BattleInfo> BattleInfo;
  ::VORN::RoomState RoomState = {};
  List<Ref<RoomMember>> RoomMembers;
  List<Ref<InvitedMember>> InvitedMembers;
  FIELDS(RoomId, BattleInfo, RoomState, RoomMembers, InvitedMembers)
};

struct RoomListInfo {
  ::VORN::List<Ref<RoomInfo>> List;
  // Some room of another circle has called for help.
  bool IsExistExternalRoom = false;
  FIELDS(List, IsExistExternalRoom)
};

struct RoomMembers {
  ::VORN::List<Ref<RoomMember>> List;
  FIELDS(List)
};

struct WaveInfo {
  int64_t WaveId = 0;
  // The pictures of the banner that announces the wave.
  int32_t LineType = 0;
  List<int32_t> StainTypes;
  FIELDS(WaveId, LineType, StainTypes)
};

struct BattleData {
  int64_t CurrentBoosHp = 0;
  int64_t BattleId = 0;
  int64_t Difficulty = 0;
  List<Ref<WaveInfo>> WaveInfoList;
  FIELDS(CurrentBoosHp, BattleId, Difficulty, WaveInfoList)
};

// How far the battle may run: a client waits until it has every command up to this number.
struct ProgressData {
  DateTime CurrentTime;
  int32_t CommandSequenceNo = 0;
  FIELDS(CurrentTime, CommandSequenceNo)
};

}
