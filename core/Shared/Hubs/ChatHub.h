/*
 * Declares what a chat connection can ask and what it can be told. Calls of IChatHub go to the
 * server and those of IChatHubReceiver come from it, so sending a text or stamp returns no
 * message; messages are pushed through the receiver. Logs and lists are fetched instead, and a
 * list entry brings a conversation's log together with its unread count.
 */
#pragma once

// The chat of circles and between two players. Lists tell how much is unread, which the server counts from
// the times that the device sends along.

#include "core/Shared/Hubs/ChatMessage.h"
#include "core/Shared/Service.h"
#include "core/Shared/Services/ReadTimes.h"

namespace VORN {

// MessageLog may be absent, which packs as nil, so check it before use.
struct CircleChatInfo {
  int64_t CircleId = 0;
  Text Name;
  int64_t IconId = 0;
  int64_t FrameId = 0;
  int32_t ActiveUserNum = 0;
  Ref<ChatMessageLog> MessageLog;
  int32_t UnreadCount = 0;
  FIELDS(CircleId, Name, IconId, FrameId, ActiveUserNum, MessageLog, UnreadCount)
};

// Inside the struct the member List hides the template of that name, hence the full ::VORN::List.
struct CircleChatList {
  ::VORN::List<Ref<CircleChatInfo>> List;
  FIELDS(List)
};

struct DirectMessageInfo {
  int64_t UserId = 0;
  Text Name;
  int64_t ProfileIconId = 0;
  int64_t ProfileIconFrameId = 0;
  Ref<ChatMessageLog> MessageLog;
  int32_t UnreadCount = 0;
  ::VORN::UserKind UserKind = {};
  FIELDS(UserId, Name, ProfileIconId, ProfileIconFrameId, MessageLog, UnreadCount, UserKind)
};

struct DirectMessageList {
  List<Ref<DirectMessageInfo>> WhiteList;
  // Those who have asked and wait.
  List<Ref<DirectMessageInfo>> RequestList;
  // Packed by place, not by name: swapping the two here would make requests arrive as the white
  // list.
  FIELDS(WhiteList, RequestList)
};

struct JoinedUsersInfo {
  int64_t CircleId = 0;
  List<Ref<ChatUserInfo>> Users;
  FIELDS(CircleId, Users)
};

// Direct calls name the partner by userId, but the receiver's direct text and stamp messages bring
// no such argument: only their Speaker, which may be absent, tells whom they are from.
HUB_CONTRACT(IChatHub,
  (JoinChatAsync, void()),
  (JoinCircleChatAsync, void(int64_t circleId)),
  (LeaveChatAsync, void()),
  (SendCircleTextMessageAsync, void(int64_t circleId, Text message)),
  (SendCircleStampMessageAsync, void(int64_t circleId, int64_t stampId)),
  (SendDirectTextMessageAsync, void(int64_t userId, Text message)),
  (SendDirectStampMessageAsync, void(int64_t userId, int64_t stampId)),
  (GetJoinedUserAsync, Ref<JoinedUsersInfo>(int64_t circleId)),
  (GetCircleChatMessageLogAsync, Ref<ChatMessageLog>(int64_t circleId, int32_t messageNum)),
  (GetDirectChatMessageLogAsync, Ref<ChatMessageLog>(int64_t userId, int32_t messageNum)),
  (GetCircleChatListAsync, Ref<CircleChatList>(ReadTimes readTimeStamp)),
  (GetDirectMessageListAsync, Ref<DirectMessageList>(int32_t listNum, ReadTimes readTimeStamp)))

HUB_CONTRACT(IChatHubReceiver,
  (OnJoinCircleChat, void(int64_t circleId, Ref<ChatUserInfo> user)),
  (OnLeaveCircleChat, void(int64_t circleId, Ref<ChatUserInfo> user)),
  (OnJoinDMChat, void()),
  (OnReceiveCircleTextMessage, void(int64_t circleId, Ref<ChatTextMessage> message)),
  (OnReceiveCircleStampMessage, void(int64_t circleId, Ref<ChatStampMessage> message)),
  (OnReceiveCircleSystemMessage, void(int64_t circleId, Ref<ChatSystemMessage> message)),
  (OnReceiveDirectTextMessage, void(Ref<ChatTextMessage> message)),
  (OnReceiveDirectStampMessage, void(Ref<ChatStampMessage> message)),
  (OnReceiveDirectSystemMessage, void(Ref<ChatSystemMessage> message)),
  (OnReceiveGiftMessage, void(Ref<ChatGiftMessage> message)))

}
