#include "server/Transport/Hubs.h"

#include <optional>

namespace server {

namespace {

struct IncomingCall {
  explicit IncomingCall(std::string_view frame) {
    VORN::Unpacker unpacker(frame);
    if (unpacker.ReadArray() == 3) messageId = unpacker.Read<int32_t>();
    methodId = unpacker.Read<int32_t>();
    argument = unpacker.Rest();
  }

  // Absent when no answer is wanted.
  std::optional<int32_t> messageId;
  int32_t methodId = 0;
  std::string_view argument;
};

}

const std::string& Hub::MethodOf(std::string_view frame) const {
  static const std::string Unknown = "a hub";
  auto handler = handlers_.find(IncomingCall(frame).methodId);
  return handler == handlers_.end() ? Unknown : handler->second.path;
}

bool Hub::IsUrgent(std::string_view frame) const {
  auto handler = handlers_.find(IncomingCall(frame).methodId);
  return handler != handlers_.end() && handler->second.isUrgent;
}

std::string Hub::Answer(HubPeer& peer, std::string_view frame, OrderedFailures& failures) const {
  IncomingCall call(frame);
  auto handler = handlers_.find(call.methodId);
  auto& path = MethodOf(frame);
  try {
    peer.CheckAdmitted();
    if (handler == handlers_.end()) RefuseUnknownMethod();
    failures.Refuse(path);
    auto losesLine = [&](const char* moment) {
      bool isDue = failures.Take(path + moment).has_value();
      if (isDue) peer.DisconnectUser();
      return isDue;
    };
    if (losesLine("/lost")) return "";
    auto result = handler->second.answer(peer, call.argument);
    if (losesLine("/reply") || !call.messageId) return "";
    return Vorn::HubFrame::Answer(*call.messageId, call.methodId, result);
  } catch (...) {
    auto status = SortFailure(path);
    return call.messageId ? Vorn::HubFrame::Refusal(*call.messageId, status) : "";
  }
}

void Hubs::Enter(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  peers_[peer.UserId()].push_back(peer.shared_from_this());
}

void Hubs::Leave(HubPeer& peer) {
  std::lock_guard lock(mutex_);
  std::erase(peers_[peer.UserId()], peer.shared_from_this());
}

std::vector<std::shared_ptr<HubPeer>> Hubs::PeersOf(int64_t userId) {
  std::lock_guard lock(mutex_);
  return peers_[userId];
}

void Hubs::CheckSessions(int64_t userId) {
  for (auto& peer : PeersOf(userId)) peer->CheckSession();
}

void Hubs::Disconnect(int64_t userId) {
  for (auto& peer : PeersOf(userId)) peer->Disconnect();
}

}
