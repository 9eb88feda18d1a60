/*
 * Ties the circles to the rest of the server: it gives them their view of accounts and of who is
 * present in the chat, registers their services, and adds orders that found, join, apply to and
 * leave circles by name. The orders go through the same Circles and Membership objects as the
 * services do.
 */
#include "server/Accounts/Accounts.h"
#include "server/Chat/Chat.h"
#include "server/Circles/Membership.h"
#include "server/Orders/Orders.h"

namespace server {

namespace {

// found PLAYER CIRCLE [approval]   the player becomes the master of a new circle
// join PLAYER [CIRCLE]             without a name, the newcomers' circle
// apply PLAYER CIRCLE, leave PLAYER CIRCLE
void AddOrders(World& world) {
  auto& orders = world.Get<Orders>();
  auto& circles = world.Get<Circles>();
  auto& membership = world.Get<Membership>();
  auto circleOf = [&circles](Order& order) {
    auto id = circles.FindByName(order.Word());
    if (!id) order.Refuse("no such circle");
    return *id;
  };
  orders.Add("found", [&](Order& order) {
    // The words of an order are read one after another, and C++ doesn't fix the order in which a
    // call's arguments are evaluated. So the player is read in a statement of its own, before the
    // circle's name.
    auto userId = order.Player();
    auto circleId = membership.Establish(userId, order.Word())->Id;
    // Any further word switches to approval; which word it is doesn't matter.
    if (order.IsOver()) return;
    circles.Change(circleId,
                   [](Circle& circle) { circle.Info->Requirement = VORN::CircleRequirement::Approval; });
  });
  orders.Add("join", [&, circleOf](Order& order) {
    auto userId = order.Player();
    order.IsOver() ? circles.Welcome(userId)
                   : circles.Join(circleOf(order), userId, VORN::MemberHierarchy::Member);
  });
  orders.Add("apply", [&, circleOf](Order& order) {
    auto userId = order.Player();
    membership.Apply(userId, circleOf(order));
  });
  orders.Add("leave", [&, circleOf](Order& order) {
    auto userId = order.Player();
    membership.Withdraw(userId, circleOf(order));
  });
}

}

void RegisterCircles(World& world) {
  auto& circles = world.Get<Circles>();
  // NoteVisit comes to ask this when it looks for a master to replace, so it is set before the
  // services are registered.
  circles.hasDeletedAccount = [&players = world.Get<Players>(),
                               &accounts = world.Get<Accounts>()](int64_t userId) {
    return accounts.IsToBeDeleted(players.Get(userId).Info->Code);
  };
  RegisterCircles(world.Get<Services>(), circles, world.Get<Players>(),
                  [&chat = world.Get<Chat>()](int64_t userId) { return chat.IsPresent(userId); });
  RegisterMembership(world);
  RegisterCircleProfiles(world);
  AddOrders(world);
}

}
