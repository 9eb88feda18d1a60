#include "core/Wire/Connection.h"

#include <algorithm>

#include "base/Clock.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/Tools/Settings.h"
#include "core/Wire/OpenCalls.h"
#include "core/Wire/RequestHeaders.h"
#include "core/Wire/ServerClock.h"
#include "core/Wire/WireSettings.h"

namespace Vorn {

// The server has to ask a store, or sends all that a player owns over what may be a slow line.
static bool TakesLonger(const std::string& path) {
  using namespace VORN;
  static const std::string lists[] = {
      ICardService::GetCardList.Path(), ICardService::GetTacticsCardList.Path(),
      ICardService::GetDeckList.Path(), IItemBoxService::ListUserItemAsync.Path()};
  return path.starts_with("/IGoogleBillingService/") || std::ranges::count(lists, path);
}

void Connection::Renew() {
  std::unique_lock lock(mutex_);
  auto dead = std::exchange(channel_, open_());
  lock.unlock();
  dead->GiveUp();
}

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
  auto& settings = Settings::Of<WireSettings>();
  GetChannel()->Call(
      path, RequestHeaderFilter::ServiceHeaders(accessToken_), body,
      [keys = std::move(keys), done = std::move(done),
       askedAt = base::Clock::UtcNow()](Channel::Reply reply) {
        struct End {
          ~End() { --OpenCalls; }
        } end;
        ServerClock::Follow(reply.headers, askedAt);
        done(DecipherReply(keys, std::move(reply)));
      },
      TakesLonger(path) ? settings.LongAnswerSeconds : settings.AnswerSeconds);
}

}
