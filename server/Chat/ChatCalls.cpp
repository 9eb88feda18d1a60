#include "server/Chat/Chat.h"

namespace server {

using namespace VORN;

void RegisterChat(Hubs& hubs, Chat& chat) {
  auto& hub = hubs.Add<IChatHub>();
  hub.left = [&](HubPeer& peer) { chat.Leave(peer); };
  hub.On(IChatHub::JoinChatAsync, [&](HubPeer& peer) { chat.Enter(peer); });
  hub.On(IChatHub::JoinCircleChatAsync, [&](HubPeer& peer, int64_t circleId) {
    // Also refuses whoever is no member.
    chat.CircleLog(peer.UserId(), circleId, 0);
    chat.Enter(peer);
  });
  hub.On(IChatHub::LeaveChatAsync, [&](HubPeer& peer) { chat.Leave(peer); });

  hub.On(IChatHub::SendCircleTextMessageAsync, [&](HubPeer& peer, int64_t circleId, const Text& message) {
    chat.SayToCircle(peer.UserId(), circleId, message);
  });
  hub.On(IChatHub::SendCircleStampMessageAsync, [&](HubPeer& peer, int64_t circleId, int64_t stampId) {
    chat.StampToCircle(peer.UserId(), circleId, stampId);
  });
  hub.On(IChatHub::SendDirectTextMessageAsync, [&](HubPeer& peer, int64_t userId, const Text& message) {
    chat.SayTo(peer.UserId(), userId, message);
  });
  hub.On(IChatHub::SendDirectStampMessageAsync, [&](HubPeer& peer, int64_t userId, int64_t stampId) {
    chat.StampTo(peer.UserId(), userId, stampId);
  });

  hub.On(IChatHub::GetJoinedUserAsync, [&](HubPeer& peer, int64_t circleId) -> Ref<JoinedUsersInfo> {
    return chat.Present(peer.UserId(), circleId);
  });
  hub.On(IChatHub::GetCircleChatMessageLogAsync,
         [&](HubPeer& peer, int64_t circleId, int32_t messageNum) -> Ref<ChatMessageLog> {
           return chat.CircleLog(peer.UserId(), circleId, messageNum);
         });
  hub.On(IChatHub::GetDirectChatMessageLogAsync,
         [&](HubPeer& peer, int64_t userId, int32_t messageNum) -> Ref<ChatMessageLog> {
           return chat.DirectLog(peer.UserId(), userId, messageNum);
         });
  hub.On(IChatHub::GetCircleChatListAsync,
         [&](HubPeer& peer, const ReadTimes& readTimes) -> Ref<CircleChatList> {
           return chat.CircleList(peer.UserId(), readTimes);
         });
  hub.On(IChatHub::GetDirectMessageListAsync,
         [&](HubPeer& peer, int32_t listNum, const ReadTimes& readTimes) -> Ref<DirectMessageList> {
           return chat.DirectList(peer.UserId(), listNum, readTimes);
         });
}

}
