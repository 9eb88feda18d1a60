#include "client/Api/People/ChatDrafts.h"

#include <algorithm>

#include "client/Net/ChatHubHandler.h"

namespace Vorn {

namespace {

bool IsSame(const ChatDrafts::Message& sent, const VORN::ChatMessageBase& message) {
  if (auto* text = dynamic_cast<const VORN::ChatTextMessage*>(&message))
    return !sent.stampId && sent.text.Str() == text->Message.Str();
  auto* stamp = dynamic_cast<const VORN::ChatStampMessage*>(&message);
  return stamp && sent.stampId == stamp->StampId;
}

}

ChatDrafts::Sent ChatDrafts::Begin(Message message) {
  return sent_.emplace_back(std::make_shared<Message>(std::move(message)));
}

void ChatDrafts::End(const Sent& message, const HubOutcome& outcome) {
  // Nobody misses a stamp: it is still in the picker.
  if (outcome.IsSuccess || message->stampId) {
    std::erase(sent_, message);
  } else {
    // Cancelled is what waited for its answer when the connection ended.
    bool isUnknown = outcome.Message.Str() == CancelledCallMessage;
    message->state = isUnknown ? Message::Unknown : Message::Lost;
  }
}

std::optional<ChatDrafts::Room> ChatDrafts::Arrived(int64_t circleId, const VORN::ChatMessageBase& message) {
  auto matches = [&](auto& sent) {
    auto& [type, id] = sent->room;
    bool isThere = circleId ? type == VORN::ChatRoomType::CircleChat && id == circleId
                            : type == VORN::ChatRoomType::DirectChat;
    return isThere && IsSame(*sent, message);
  };
  // The same words may have failed to reach somebody else before.
  auto found = std::ranges::find_if(
      sent_, [&](auto& sent) { return sent->state == Message::OnItsWay && matches(sent); });
  if (found == sent_.end()) found = std::ranges::find_if(sent_, matches);
  if (found == sent_.end()) return std::nullopt;
  auto room = (*found)->room;
  sent_.erase(found);
  return room;
}

void ChatDrafts::Compare(Room room, VORN::ChatMessageLog log) {
  std::erase_if(sent_, [&](auto& sent) {
    if (sent->room != room || sent->state == Message::OnItsWay) return false;
    auto arrived = std::ranges::find_if(log.Messages, [&](auto& message) {
      return message && message->Speaker && message->Speaker->UserId == ChatHubHandler::Instance->SelfId &&
             message->TimeStamp > sent->after && IsSame(*sent, *message);
    });
    sent->state = Message::Lost;
    if (arrived == log.Messages.end()) return false;
    // The same words may have been sent twice.
    log.Messages.erase(arrived);
    return true;
  });
}

ChatDrafts::Sent ChatDrafts::TakeLost(Room room) {
  auto lost = std::ranges::find_if(
      sent_, [&](auto& sent) { return sent->room == room && sent->state == Message::Lost; });
  if (lost == sent_.end()) return nullptr;
  auto message = *lost;
  sent_.erase(lost);
  return message;
}

void ChatDrafts::Forget() {
  texts_.clear();
  sent_.clear();
}

}
