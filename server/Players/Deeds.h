#pragma once

// What players do, for the subjects that count it: missions, honors. A subject reports a deed inside the
// change that does it, so both are kept or neither.

#include <cstdint>
#include <functional>
#include <vector>

#include "base/Enum.h"

namespace server {

ENUM(Deed, Login, Draw, EnhanceCard, EnhanceSkill, EvolveCard, AwakeCard, ChangeSkin, SaveDeck, Buy,
     OpenChest, RecoverStamina, JoinCircle, FightBattle, WinBattle, DefeatBoss, SendChat, SendStamp, SendGift,
     MakeFriend, Like, ReadStory)

class Deeds {
public:
  using Listener = std::function<void(int64_t userId, Deed deed, int64_t count)>;

  // While the server starts.
  void Listen(Listener listener) { listeners_.push_back(std::move(listener)); }
  // Not from within Players::Change or Possessions::Change of that player: a listener may change them too.
  void Report(int64_t userId, Deed deed, int64_t count = 1) {
    for (auto& listener : listeners_) listener(userId, deed, count);
  }

private:
  std::vector<Listener> listeners_;
};

}
