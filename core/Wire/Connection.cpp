#include "core/Wire/Connection.h"

#include "base/Clock.h"
#include "core/Wire/OpenCalls.h"
#include "core/Wire/RequestHeaders.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

void Connection::SetSession(const VORN::SessionData& session) {
  accessToken_ = session.Token;
  cipher_.SessionKey = session.Key;
  cipher_.SessionIv = session.IV;
}

void Connection::CallBytes(const std::string& path, std::string_view request,
                           std::function<void(PackedResult)> done) {
  KeyPair keys;
  std::string body;
  try {
    keys = cipher_.GetKeyAndIV(path);
    body = MessageCipher::Encipher(keys, request);
  } catch (const CipherError&) {
    PackedResult unsent;
    unsent.Fail(FailedCallMessage);
    return done(std::move(unsent));
  }
  ++OpenCalls;
  channel_.Call(path, RequestHeaderFilter::ServiceHeaders(accessToken_), body,
                [keys = std::move(keys), done = std::move(done),
                 askedAt = base::Clock::UtcNow()](Channel::Reply reply) {
                  struct End {
                    ~End() { --OpenCalls; }
                  } end;
                  ServerClock::Follow(reply.headers, askedAt);
                  done(DecipherReply(keys, std::move(reply)));
                });
}

}
