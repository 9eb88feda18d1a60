#include "server/Chat/Chat.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/StableSort.h"
#include "base/Utf.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Players/JapaneseTime.h"
#include "server/Players/Letters.h"

namespace server {

using namespace VORN;

namespace {

// What screens ask for at most is 50; the rest is there to count what is unread.
constexpr size_t MaxKept = 100;
constexpr size_t MaxTextLength = 200;

Text RoomOf(int64_t circleId) { return fmt::format("circle {}", circleId); }
Text RoomOf(int64_t userId, int64_t partnerId) {
  return fmt::format("pair {} {}", std::min(userId, partnerId), std::max(userId, partnerId));
}

// As it is kept and shown.
Text CheckedText(const Text& typed) {
  auto text = OnOneLine(typed);
  if (!IsReadable(text)) throw Refusal(InvalidArgument, "メッセージを入力してください。");
  if (base::Utf16Length(text) > MaxTextLength)
    throw Refusal(InvalidArgument, "メッセージは200文字以内で入力してください。");
  return text;
}

int32_t CountUnread(const ChatMessageLog& log, int64_t userId, const ReadTimes& readTimes) {
  auto* read = readTimes.Find(log.Id);
  return int32_t(std::ranges::count_if(log.Messages, [&](auto& message) {
    bool isOwn = message->Speaker && message->Speaker->UserId == userId;
    // Devices keep whole seconds: what was read in the second in which it came must not stay unread.
    return !isOwn && (!read || message->TimeStamp.UnixSeconds() > read->UnixSeconds());
  }));
}

}

void Chat::Enter(HubPeer& peer) {
  entries_.Take(peer.UserId());
  std::lock_guard lock(mutex_);
  auto& own = peers_[peer.UserId()];
  auto shared = peer.shared_from_this();
  if (std::ranges::find(own, shared) != own.end()) return;
  own.push_back(shared);
  peer.Push(IChatHubReceiver::OnJoinDMChat);
  TellCirclesOf(peer.UserId(), IChatHubReceiver::OnJoinCircleChat);
}

void Chat::Leave(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  auto own = peers_.find(peer.UserId());
  if (own == peers_.end()) return;
  std::erase(own->second, peer.shared_from_this());
  // A device that has come back is here over two connections for a while.
  if (!own->second.empty()) return;
  peers_.erase(own);
  TellCirclesOf(peer.UserId(), IChatHubReceiver::OnLeaveCircleChat);
}

template <class Push> void Chat::TellCirclesOf(int64_t userId, const Push& push) const {
  Ref<ChatUserInfo> user = UserOf(userId);
  for (auto& circle : circles_.JoinedBy(userId)) {
    for (auto& member : circle.Members)
      ForPeersOf(member->UserId, [&](HubPeer& peer) { peer.Push(push, circle.Info->Id, user); });
  }
}

template <class Work> void Chat::ForPeersOf(int64_t userId, Work&& work) const {
  auto found = peers_.find(userId);
  if (found == peers_.end()) return;
  for (auto& peer : found->second) work(*peer);
}

bool Chat::IsPresent(int64_t userId) const {
  std::lock_guard lock(mutex_);
  return peers_.contains(userId);
}

ChatUserInfo Chat::UserOf(int64_t userId) const {
  auto info = players_.Get(userId).Info;
  return {userId, info->Name, info->ProfileIconId, info->ProfileIconFrameId, info->UserKind};
}

template <class Message> Message Chat::Begin(int64_t userId, ChatMessageType type) {
  messages_.Take(userId);
  Message message;
  message.Type = type;
  message.Speaker = UserOf(userId);
  message.TimeStamp = InJapan(base::Clock::UtcNow());
  return message;
}

template <class Push, class Message>
void Chat::SendToCircle(int64_t circleId, const Push& push, const Message& message) {
  std::lock_guard lock(mutex_);
  auto circle = database_.Change([&] {
    auto joined = circles_.GetAsMember(circleId, message.Speaker->UserId);
    Keep(RoomOf(circleId), message);
    return joined;
  });
  for (auto& member : circle.Members)
    ForPeersOf(member->UserId, [&](HubPeer& peer) { peer.Push(push, circleId, message); });
}

template <class Push, class Message>
void Chat::SendTo(int64_t userId, int64_t partnerId, const Push& push, const Message& message) {
  std::lock_guard lock(mutex_);
  Keep(RoomOf(userId, partnerId), message);
  for (auto id : {userId, partnerId}) ForPeersOf(id, [&](HubPeer& peer) { peer.Push(push, message); });
}

void Chat::SayToCircle(int64_t userId, int64_t circleId, const Text& typed) {
  auto text = CheckedText(typed);
  auto message = Begin<ChatTextMessage>(userId, ChatMessageType::Text);
  message.Message = text;
  SendToCircle(circleId, IChatHubReceiver::OnReceiveCircleTextMessage, message);
  deeds_.Report(userId, Deed::SendChat);
}

void Chat::StampToCircle(int64_t userId, int64_t circleId, int64_t stampId) {
  possessions_.CheckStamp(userId, stampId);
  auto message = Begin<ChatStampMessage>(userId, ChatMessageType::Stamp);
  message.StampId = stampId;
  SendToCircle(circleId, IChatHubReceiver::OnReceiveCircleStampMessage, message);
  deeds_.Report(userId, Deed::SendStamp);
}

void Chat::Announce(int64_t circleId, int64_t userId, const Text& text, SystemMessageDesignType design) {
  auto message = Begin<ChatSystemMessage>(userId, ChatMessageType::System);
  message.Message = text;
  message.DesignType = design;
  SendToCircle(circleId, IChatHubReceiver::OnReceiveCircleSystemMessage, message);
}

void Chat::AnnounceTo(int64_t userId, int64_t partnerId, const Text& text, SystemMessageDesignType design) {
  auto message = Begin<ChatSystemMessage>(userId, ChatMessageType::System);
  message.Message = text;
  message.DesignType = design;
  SendTo(userId, partnerId, IChatHubReceiver::OnReceiveDirectSystemMessage, message);
}

DirectMessageGiftInfo Chat::SendGift(int64_t userId, int64_t partnerId, const Text& text,
                                     const std::function<DirectMessageGiftInfo()>& makeGift) {
  auto message = Begin<ChatGiftMessage>(userId, ChatMessageType::Gift);
  message.Message = text;
  std::lock_guard lock(mutex_);
  database_.Change([&] {
    message.GiftInfo = makeGift();
    Keep(RoomOf(userId, partnerId), message);
  });
  for (auto id : {userId, partnerId}) {
    ForPeersOf(id, [&](HubPeer& peer) { peer.Push(IChatHubReceiver::OnReceiveGiftMessage, message); });
  }
  return *message.GiftInfo;
}

void Chat::SayTo(int64_t userId, int64_t partnerId, const Text& typed) {
  auto text = CheckedText(typed);
  relations_.CheckPartner(userId, partnerId);
  auto message = Begin<ChatTextMessage>(userId, ChatMessageType::Text);
  message.Message = text;
  SendTo(userId, partnerId, IChatHubReceiver::OnReceiveDirectTextMessage, message);
  deeds_.Report(userId, Deed::SendChat);
}

void Chat::StampTo(int64_t userId, int64_t partnerId, int64_t stampId) {
  possessions_.CheckStamp(userId, stampId);
  relations_.CheckPartner(userId, partnerId);
  auto message = Begin<ChatStampMessage>(userId, ChatMessageType::Stamp);
  message.StampId = stampId;
  SendTo(userId, partnerId, IChatHubReceiver::OnReceiveDirectStampMessage, message);
  deeds_.Report(userId, Deed::SendStamp);
}

void Chat::Keep(const Text& room, const Ref<ChatMessageBase>& message) {
  database_.Change([&] {
    auto log = logs_.Find(room).value_or(ChatMessageLog{});
    log.Messages.push_back(message);
    DropOld(log.Messages, MaxKept);
    logs_.Put(room, log);
  });
}

void Chat::DropOld(List<Ref<ChatMessageBase>>& messages, size_t latest) const {
  if (messages.size() <= latest) return;
  auto end = messages.end() - std::ptrdiff_t(latest);
  auto isOver = [&](auto& message) {
    auto* gift = message.template As<ChatGiftMessage>();
    return !gift || !currentGift || currentGift(gift->GiftInfo->Id).State != GiftState::Pending;
  };
  messages.erase(std::remove_if(messages.begin(), end, isOver), end);
}

void Chat::Forget(int64_t circleId) { logs_.Remove(RoomOf(circleId)); }

ChatMessageLog Chat::Read(const Text& room, ChatRoomType type, int64_t id, int32_t messageNum) const {
  auto log = logs_.Find(room).value_or(ChatMessageLog{.Messages = List<Ref<ChatMessageBase>>::Empty()});
  log.ChatRoomType = type;
  log.Id = id;
  // A message tells its writer's frame of that time.
  for (auto& message : log.Messages) {
    auto& speaker = message->Speaker;
    if (speaker && !Vorn::MasterDataCollection::itemMaster.Exists(speaker->ProfileIconFrameId))
      speaker->ProfileIconFrameId = 0;
  }
  DropOld(log.Messages, size_t(std::max(messageNum, 0)));
  return log;
}

ChatMessageLog Chat::CircleLog(int64_t userId, int64_t circleId, int32_t messageNum) const {
  circles_.GetAsMember(circleId, userId);
  return Read(RoomOf(circleId), ChatRoomType::CircleChat, circleId, messageNum);
}

ChatMessageLog Chat::DirectLog(int64_t userId, int64_t partnerId, int32_t messageNum) const {
  auto log = Read(RoomOf(userId, partnerId), ChatRoomType::DirectChat, partnerId, messageNum);
  std::erase_if(log.Messages, [](auto& message) {
    auto* gift = message.template As<ChatGiftMessage>();
    return gift && !IsKnown(ContentOf(*gift->GiftInfo));
  });
  for (auto& message : log.Messages) {
    auto* gift = message.As<ChatGiftMessage>();
    if (gift && currentGift) gift->GiftInfo = currentGift(gift->GiftInfo->Id);
  }
  return log;
}

JoinedUsersInfo Chat::Present(int64_t userId, int64_t circleId) const {
  JoinedUsersInfo info{circleId, List<Ref<ChatUserInfo>>::Empty()};
  for (auto& member : circles_.GetAsMember(circleId, userId).Members) {
    if (IsPresent(member->UserId)) info.Users.push_back(UserOf(member->UserId));
  }
  return info;
}

CircleChatList Chat::CircleList(int64_t userId, const ReadTimes& readTimes) const {
  CircleChatList list{::VORN::List<Ref<CircleChatInfo>>::Empty()};
  for (auto& circle : circles_.JoinedBy(userId)) {
    auto circleId = circle.Info->Id;
    auto log = Read(RoomOf(circleId), ChatRoomType::CircleChat, circleId, MaxKept);
    auto present =
        std::ranges::count_if(circle.Members, [&](auto& member) { return IsPresent(member->UserId); });
    list.List.push_back(CircleChatInfo{.CircleId = circleId,
                                       .Name = circle.Info->Name,
                                       .IconId = circle.Info->IconId,
                                       .FrameId = circle.Info->FrameId,
                                       .ActiveUserNum = int32_t(present),
                                       .MessageLog = log,
                                       .UnreadCount = CountUnread(log, userId, readTimes)});
  }
  return list;
}

DirectMessageList Chat::DirectList(int64_t userId, int32_t listNum, const ReadTimes& readTimes) const {
  DirectMessageList list{List<Ref<DirectMessageInfo>>::Empty(), List<Ref<DirectMessageInfo>>::Empty()};
  for (auto& relation : relations_.Of(userId)) {
    if (relation->Relation == UserDirectMessageRelation::Denied) continue;
    bool isPartner = relation->Relation == UserDirectMessageRelation::Accept;
    auto& side = isPartner ? list.WhiteList : list.RequestList;
    auto log = DirectLog(userId, relation->TargetUserId, MaxKept);
    auto& user = relation->UserInfo;
    side.push_back(DirectMessageInfo{.UserId = relation->TargetUserId,
                                     .Name = user->Name,
                                     .ProfileIconId = user->ProfileIconId,
                                     .ProfileIconFrameId = user->ProfileIconFrameId,
                                     .MessageLog = log,
                                     .UnreadCount = CountUnread(log, userId, readTimes),
                                     .UserKind = user->UserKind});
  }
  auto lastWritten = [](auto& partner) {
    auto& messages = partner->MessageLog->Messages;
    return messages.empty() ? 0 : messages.back()->TimeStamp.ToUtc().Ticks();
  };
  // A message outside of the list could never be read.
  base::StableSortBy(list.WhiteList, [&](auto& partner) {
    return std::pair(partner->UnreadCount == 0, -lastWritten(partner));
  });
  auto listed = size_t(std::clamp(listNum, 0, MostPartners));
  if (list.WhiteList.size() > listed) list.WhiteList.resize(listed);
  base::StableSortBy(list.WhiteList, [&](auto& partner) { return -lastWritten(partner); });
  return list;
}

}
