#include "core/Wire/ServiceReply.h"

namespace Vorn {

PackedResult DecipherReply(const KeyPair& keys, Channel::Reply reply) {
  PackedResult result;
  result.Metadata = std::move(reply.headers);
  result.Status = std::move(reply.status);
  if (reply.isCancelled) result.Fail(CancelledCallMessage);
  if (!result.IsSuccess()) return result;
  try {
    result.Response = MessageCipher::Decipher(keys, reply.body);
  } catch (const std::exception&) {
    result.Fail(FailedCallMessage);
  }
  return result;
}

}
