#pragma once

// What is said in a chat. A log holds messages of all kinds; one that is pushed comes alone, as the kind that
// it is.

#include "core/Shared/Services/GiftService.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

// The same numbers as the kinds have in the union.
ENUM(ChatMessageType, Text, Stamp, System, Gift)
ENUM(ChatRoomType, DirectChat, CircleChat)
// How a system message is drawn.
ENUM(SystemMessageDesignType, UserAppeal, ShareAppeal, HelpAppeal, LikeAppeal)

struct ChatUserInfo {
  int64_t UserId = 0;
  Text Name;
  int64_t ProfileIconId = 0;
  int64_t ProfileIconFrameId = 0;
  ::VORN::UserKind UserKind = {};
  FIELDS(UserId, Name, ProfileIconId, ProfileIconFrameId, UserKind)
};

struct ChatTextMessage;
struct ChatStampMessage;
struct ChatSystemMessage;
struct ChatGiftMessage;

struct ChatMessageBase {
  ChatMessageType Type = {};
  // Any message may come without one.
  Ref<ChatUserInfo> Speaker;
  DateTimeOffset TimeStamp;

  virtual ~ChatMessageBase() = default;
  UNION(ChatMessageBase, ChatTextMessage, ChatStampMessage, ChatSystemMessage, ChatGiftMessage)
  FIELDS(Type, Speaker, TimeStamp)
};

struct ChatTextMessage : ChatMessageBase {
  Text Message;
  BASE(ChatMessageBase)
  FIELDS(Message)
};

struct ChatStampMessage : ChatMessageBase {
  int64_t StampId = 0;
  BASE(ChatMessageBase)
  FIELDS(StampId)
};

struct ChatSystemMessage : ChatMessageBase {
  Text Message;
  SystemMessageDesignType DesignType = {};
  BASE(ChatMessageBase)
  FIELDS(Message, DesignType)
};

struct ChatGiftMessage : ChatMessageBase {
  Ref<DirectMessageGiftInfo> GiftInfo;
  Text Message;
  BASE(ChatMessageBase)
  FIELDS(GiftInfo, Message)
};

struct ChatMessageLog {
  ::VORN::ChatRoomType ChatRoomType = {};
  // The circle's id or the partner's.
  int64_t Id = 0;
  // A message of a kind that this build doesn't know is an absent one.
  List<Ref<ChatMessageBase>> Messages;
  FIELDS(ChatRoomType, Id, Messages)
};

}
