#include "server/Transport/Hubs.h"

namespace server {

std::string Hub::Answer(HubPeer& peer, std::string_view frame, Trouble& trouble) const {
  VORN::Unpacker unpacker(frame);
  bool wantsAnswer = unpacker.ReadArray() == 3;
  int32_t messageId = wantsAnswer ? unpacker.Read<int32_t>() : 0;
  auto methodId = unpacker.Read<int32_t>();
  auto handler = handlers_.find(methodId);
  auto path = handler == handlers_.end() ? "a hub" : handler->second.path;
  std::string answer;
  try {
    if (handler == handlers_.end()) RefuseUnknownMethod();
    trouble.Meet(path);
    answer = Vorn::HubFrame::Answer(messageId, methodId, handler->second.answer(peer, unpacker.Rest()));
  } catch (...) {
    answer = Vorn::HubFrame::Refusal(messageId, SortFailure(path));
  }
  return wantsAnswer ? answer : std::string();
}

}
