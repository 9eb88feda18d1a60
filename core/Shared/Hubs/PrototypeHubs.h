#pragma once

// The hubs of the first prototypes. A few early screens still use their records, but nothing carries them:
// they have no form on the wire and no client. Some share a name with today's records and therefore stay in a
// namespace of their own.

#include <cstdint>

#include "base/Enum.h"
#include "base/Task.h"
#include "base/Text.h"
#include "base/Time.h"
#include "core/Shared/Ref.h"

namespace VORN::Hubs {

using base::DateTimeOffset;
using base::List;
using base::Task;
using base::Text;

struct Member {
  int32_t Id = 0;
  uint32_t Code = 0;
  Text Nickname;
  int32_t CircleId = 0;
};

struct MemberList {
  int32_t CircleId = 0;
  List<Member> Members = List<Member>::Empty();
};

// Rooms go by a GUID in its usual form of 36 letters.
struct RoomInfo {
  Text Id;
  bool IsActive = false;
  bool IsVisible = false;
  int32_t 最大人数 = 0;   // capacity
  int32_t 現在の人数 = 0; // players inside
};

struct RoomMember {
  MEMBER_ENUM(RoleType, Master, Member)
  Text RoomId;
  int32_t Id = 0;
  Text Nickname;
  RoleType Role = {};
  bool IsReady = false;
};

struct RoomMemberList {
  List<RoomMember> RoomMembers;
};

struct RoomList {
  List<RoomInfo> RoomInfos;
};

struct ChatMessageInfo {
  MEMBER_ENUM(ChatMessageType, Text, Stamp, System)
  Ref<Member> Speaker;
  ChatMessageType Type = {};
  base::Text Text = "";
  int32_t StampId = -1;
  DateTimeOffset Timestamp;
};

struct ChatMessageList {
  int32_t CircleId = 0;
  List<ChatMessageInfo> Messages = List<ChatMessageInfo>::Empty();
};

class ICircleHub {
public:
  virtual ~ICircleHub() = default;
  virtual Task<> JoinAsync(int32_t circleId) = 0;
  virtual Task<> LeaveAsync() = 0;
  virtual Task<> InviteMultiBattleAsync(Text roomId, Text roomName, Text lobbyName, Member invitee) = 0;
  virtual Task<MemberList> GetJoinedMemberAsync() = 0;
  virtual Task<> SendTextMessageAsync(Text message) = 0;
  virtual Task<> SendStampMessageAsync(int32_t stampId) = 0;
  virtual Task<> SendSystemMessageAsync(Text message) = 0;
  virtual Task<ChatMessageList> GetMessageLogsAsync(int32_t num) = 0;
  virtual Task<> DisposeAsync() = 0;
};

class ICircleHubReceiver {
public:
  virtual ~ICircleHubReceiver() = default;
  virtual void OnJoin(Member member) = 0;
  virtual void OnLeave(Member member) = 0;
  virtual void OnInvited(Text roomId, Text roomName, Text lobbyName, Member inviter) = 0;
  virtual void OnMessageReceived(ChatMessageInfo messageInfo) = 0;
  virtual void OnError(int32_t statusCode, Text message) = 0;
};

class IMultiBattleHub {
public:
  virtual ~IMultiBattleHub() = default;
  virtual Task<RoomList> ルーム一覧() = 0;            // all rooms
  virtual Task<RoomMemberList> メンバー一覧() = 0;    // who is in the room
  virtual Task<> マスター変更(RoomMember member) = 0; // hands the room over
};

class IMultiBattleHubReceiver {
public:
  virtual ~IMultiBattleHubReceiver() = default;
  virtual void 入室(RoomMember member) = 0;              // came in
  virtual void 退室(RoomMember member) = 0;              // went out
  virtual void マスター変更(RoomMember member) = 0;      // owns the room now
  virtual void ルーム情報更新(List<RoomInfo> rooms) = 0; // rooms have changed
};

}
