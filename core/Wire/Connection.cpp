#include "core/Wire/Connection.h"

#include "core/Wire/RequestHeaders.h"

namespace Vorn {

void Connection::SetSession(const VORN::SessionData& session) {
  accessToken_ = session.Token;
  cipher_.SessionKey = session.Key;
  cipher_.SessionIv = session.IV;
}

void Connection::CallBytes(const std::string& path, std::string_view request,
                           std::function<void(ServiceOutcome, std::string_view answer)> done) {
  KeyPair pair;
  std::string text;
  try {
    pair = cipher_.GetKeyAndIV(path);
    text = MessageCipher::Encipher(pair, request);
  } catch (const CipherError&) {
    ServiceOutcome outcome;
    outcome.Fail(FailedCallMessage);
    return done(std::move(outcome), {});
  }
  channel_.Call(path, RequestHeaderFilter::ServiceHeaders(accessToken_), text,
                [pair = std::move(pair), done = std::move(done)](Channel::Reply reply) {
                  ServiceOutcome outcome{std::move(reply.headers), std::move(reply.status), {}, false};
                  std::string answer;
                  try {
                    if (outcome.IsSuccess()) answer = MessageCipher::Decipher(pair, reply.body);
                  } catch (const CipherError&) {
                    outcome.Fail(FailedCallMessage);
                  }
                  if (reply.isCancelled) outcome.Fail(CancelledCallMessage);
                  done(std::move(outcome), answer);
                });
}

}
