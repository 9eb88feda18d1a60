// The orders that belong to no one subject. A client sees what they change after its next login.
//
//   speed N   clock SHARED   seed N
//   newcomers skip-tutorial | take-tutorial
//   give NAME KIND ID QUANTITY      as a line of content/server/NewPlayer.txt
//   give-everything NAME            every card, 99 of every item, and plenty of each currency
//   balances NAME                   answers with coins, gacha stones and premium stones
//   fail METHOD CODE "TEXT" [TIMES]   the method's next calls fail
//   delay METHOD SECONDS            its next call waits before it is carried out, or with METHOD/reply before
//                                   the answer goes out
//   lag METHOD INMIN INMAX OUTMIN OUTMAX   a slow line: every call waits so many seconds before its work, and
//                                   so many before its answer goes out. "lag off" ends all of this.
//                                   A hub takes its next call only after the first wait. A battle calls in
//                                   every frame, so it needs 0 0 OUTMIN OUTMAX for IMultiBattleHub/*.
//                                   Transport/OrderedFailures.h tells what METHOD can be.
//   cut FILE   alter FILE   stop (GameServer.cpp)
//   rank NAME N   level NAME N      the player's rank; the level of all the player's cards

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Random.h"
#include "server/Orders/Orders.h"
#include "server/Players/Newcomers.h"
#include "server/Possessions/Possessions.h"

namespace server {

namespace {

using Vorn::MasterDataCollection;

void AddTimeOrders(Orders& orders) {
  orders.Add("speed", [](Order& order) {
    double factor = order.Real();
    if (factor < 0) order.Refuse("time can't run backwards");
    base::Clock::SetSpeed(factor);
    order.answer = "time passes";
  });
  orders.Add("clock", [](Order& order) {
    if (!base::Clock::Adopt(order.Rest())) order.Refuse("that is no clock");
  });
  orders.Add("seed", [](Order& order) { base::Random::Seed(uint64_t(order.Number())); });
}

std::vector<Gift> Everything() {
  using enum VORN::RewardContentType;
  std::vector<Gift> gifts{{Gold, 0, 9'000'000}, {GachaGem, 0, 90'000}, {Gem, 0, 90'000}};
  for (auto& item : MasterDataCollection::itemMaster.All()) gifts.push_back({Item, item.id, 99});
  for (auto& card : MasterDataCollection::characterCardMaster.All()) {
    if (MasterDataCollection::CharacterCardBaceByUniqueCard(card.uniqueCardId) == &card)
      gifts.push_back({CharacterCard, card.id, 1});
  }
  return gifts;
}

void AddPlayerOrders(Orders& orders, Players& players, Possessions& possessions) {
  orders.Add("give", [&](Order& order) {
    auto userId = order.Player();
    auto given = NewPlayer::Read(order.Rest());
    if (possessions.Give(userId, given.gifts).size() != given.gifts.size())
      order.Refuse("the tables don't know that");
    for (auto honorId : given.honorIds) possessions.Honor(userId, honorId);
  });
  orders.Add("give-everything", [&](Order& order) { possessions.Give(order.Player(), Everything()); });
  orders.Add("balances", [&](Order& order) {
    auto player = players.Get(order.Player());
    auto& counters = *player.Info->UserPropertyInfo;
    order.answer =
        base::Format("{0:N0} {1:N0} {2:N0}", counters.Gold, counters.GachaGem, player.Gems->BalancePoint);
  });
  orders.Add("rank", [&](Order& order) {
    auto userId = order.Player();
    auto rank = order.Number();
    for (auto& row : MasterDataCollection::userExpTableMaster.All()) {
      if (row.rank != rank) continue;
      players.Change(userId, [&](Player& player) {
        player.Info->UserPropertyInfo->Rank = row.rank;
        player.Info->UserPropertyInfo->Exp = row.expMin;
      });
      return;
    }
    order.Refuse("there is no such rank");
  });
  orders.Add("level", [&](Order& order) {
    auto userId = order.Player();
    auto level = int32_t(order.Number());
    possessions.Change(userId, [&](Owned& owned) {
      for (auto& card : owned.Cards) {
        card->Level = std::clamp<int32_t>(
            level, 1, MasterDataCollection::FindCharacterCard(card->CharacterCardId)->maxLevel);
        card->Exp = 0;
      }
      return owned.Cards.size();
    });
  });
}

}

void RegisterOrders(World& world) {
  auto& orders = world.Get<Orders>();
  AddTimeOrders(orders);
  AddPlayerOrders(orders, world.Get<Players>(), world.Get<Possessions>());
  orders.Add("newcomers", [&newcomers = world.Get<Newcomers>()](Order& order) {
    auto way = order.Word();
    if (way != "skip-tutorial" && way != "take-tutorial") order.Refuse("there is no such way to begin");
    newcomers.skipTutorial = way == "skip-tutorial";
  });
}

}
