/*
 * Carries a packed request down to the channel and brings back a packed result. CallBytes derives
 * keys for the path, enciphers the body and adds the session's headers; the reply is deciphered
 * with those same keys, even if SetSession has brought in others meanwhile.
 */
#include "core/Wire/Connection.h"

#include "base/Clock.h"
#include "core/Tools/Settings.h"
#include "core/Wire/OpenCalls.h"
#include "core/Wire/RequestHeaders.h"
#include "core/Wire/ServerClock.h"
#include "core/Wire/WireSettings.h"

namespace Vorn {

void Connection::Renew() {
  std::unique_lock lock(mutex_);
  auto dead = std::exchange(channel_, open_());
  lock.unlock();
  // Called after unlocking, so that whatever it sets off can use GetChannel, which takes the same
  // mutex.
  dead->GiveUp();
}

void Connection::SetSession(const VORN::SessionData& session) {
  accessToken_ = session.Token;
  cipher_.SessionKey = session.Key;
  cipher_.SessionIv = session.IV;
}

void Connection::CallBytes(CallOptions options, const std::string& path, VORN::Effect effect,
                           std::string_view request, std::function<void(PackedResult)> done) {
  KeyPair keys;
  std::string body;
  try {
    keys = cipher_.GetKeyAndIV(path);
    body = MessageCipher::Encipher(keys, request);
  } catch (const CipherError&) {
    // Nothing was sent, so `done` runs here on the caller's thread, before CallBytes returns.
    PackedResult unsent;
    unsent.Fail(FailedCallMessage);
    return done(std::move(unsent));
  }
  options.Headers = RequestHeaderFilter::ServiceHeaders(accessToken_, std::move(options.Headers));
  ++OpenCalls;
  auto& settings = Settings::Of<WireSettings>();
  GetChannel()->Call(
      path, options, body,
      [keys = std::move(keys), done = std::move(done),
       askedAt = base::Clock::UtcNow()](Channel::Reply reply) {
        // Counts the call as open until `done` has returned or thrown.
        struct End {
          ~End() { --OpenCalls; }
        } end;
        ServerClock::Follow(reply.headers, askedAt);
        done(DecipherReply(keys, std::move(reply)));
      },
      Has(effect, VORN::Effect::Slow) ? settings.LongAnswerSeconds : settings.AnswerSeconds);
}

}
