/*
 * Connects chests and presents to the rest of the server: service calls, the badge count, the
 * present order and the gifts for new players. The handlers keep references to objects of the
 * World, so it has to outlive them. Service calls take the user id from the Caller, not from an
 * argument, so players reach only their own boxes.
 */
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "server/Badges/Badges.h"
#include "server/Boxes/Chests.h"
#include "server/Boxes/Presents.h"
#include "server/Orders/Orders.h"
#include "server/Possessions/RuleLines.h"

namespace server {

using namespace VORN;

namespace {

void SendWelcomePresents(World& world) {
  std::vector<std::pair<Gift, Text>> welcome;
  ForEachRuleLine("WelcomePresents.txt", world.Rules("WelcomePresents.txt"), [&](auto& cells) {
    // One cell can name several gifts. Each becomes a present of its own, with the second cell as
    // its condition.
    for (auto& gift : ReadGifts(cells.at(0))) welcome.emplace_back(gift, cells.at(1));
  });
  // The list is copied into the callback, as the local one is gone by the time a player is
  // created.
  world.Get<Players>().created.push_back([&presents = world.Get<Presents>(), welcome](int64_t userId) {
    for (auto& [gift, condition] : welcome) presents.Send(userId, gift, condition);
  });
}

}

void RegisterBoxes(World& world) {
  auto& services = world.Get<Services>();
  auto& chests = world.Get<Chests>();
  auto& presents = world.Get<Presents>();

  services.On(IItemBoxService::OpenChestAsync, [&](const Caller& caller, int64_t stackId, int64_t quantity) {
    return chests.Open(caller.userId, stackId, quantity);
  });
  services.On(IItemBoxService::ListStampAsync,
              [&possessions = world.Get<Possessions>()](const Caller& caller) {
                auto ids = List<int64_t>::Empty();
                for (auto& item : possessions.Get(caller.userId).Items) {
                  auto* row = Vorn::MasterDataCollection::itemMaster.FindById(item->ItemId);
                  // Returns the ids of the items, not of the player's stacks, and leaves out empty
                  // stacks and items without a master row.
                  if (row && row->type == "Stamp" && item->Quantity > 0) ids.push_back(row->id);
                }
                return ids;
              });
  services.On(IPresentBoxService::GetPresentsAsync,
              [&](const Caller& caller, int32_t page) { return presents.Waiting(caller.userId, page); });
  services.On(IPresentBoxService::GetHistoriesAsync,
              [&](const Caller& caller, int32_t page) { return presents.History(caller.userId, page); });
  services.On(IPresentBoxService::ReceivePresentAsync, [&](const Caller& caller, int64_t presentId) {
    return presents.Receive(caller.userId, presentId);
  });
  services.On(IPresentBoxService::ReceiveAllPresents,
              [&](const Caller& caller) { return presents.ReceiveAll(caller.userId); });

  // Counts beyond the first page: 130 waiting presents show as 130, though a page holds 100.
  world.Get<Badges>().Add(
      [&](int64_t userId, BadgeInfo& badges) { badges.NewPresentCount = presents.CountWaiting(userId); });
  // server present ミナト Item 2101001 3, Gold 0 100
  world.Get<Orders>().Add("present", [&](Order& order) {
    auto userId = order.Player();
    // The example above sends two presents: three of item 2101001, and 100 Gold.
    for (auto& gift : ReadGifts(order.Rest())) presents.Send(userId, gift, "運営からの贈り物です。");
  });
  SendWelcomePresents(world);
}

}
