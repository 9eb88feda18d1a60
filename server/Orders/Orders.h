#pragma once

// What plays and tests can tell the server through its control channel, which needs the key. A subject adds
// its own:
//
//   world.Get<Orders>().Add("stamina", [&](Order& order) {   // server stamina ミナト 3
//     auto userId = order.Player();
//     SetStamina(userId, order.Number());
//   });

#include <cstdint>
#include <functional>
#include <map>
#include <sstream>
#include <string>

#include "server/Transport/Obeyed.h"
#include "server/World.h"

namespace server {

class Players;

// The words after the verb, read one after another. What is missing or doesn't fit throws a Refusal.
class Order {
public:
  Order(const std::string& line, const Players& players) : line_(line), words_(line), players_(players) {}

  bool IsOver();
  // Quotes hold blanks together.
  std::string Word();
  int64_t Number();
  double Real();
  // The id of the player whose name comes next.
  int64_t Player();
  // The remaining words as they stand.
  std::string Rest();
  [[noreturn]] void Refuse(const std::string& why) const;

  // For an order that has something to say.
  std::string answer = "done";
  // Runs once the answer has gone out, as for an order that ends the server.
  std::function<void()> afterwards;

private:
  const std::string line_;
  std::istringstream words_;
  const Players& players_;
};

class Orders {
public:
  explicit Orders(World& world);

  void Add(const std::string& verb, std::function<void(Order&)> obey) { verbs_[verb] = std::move(obey); }
  Obeyed Obey(const std::string& line) const;

private:
  const Players& players_;
  std::map<std::string, std::function<void(Order&)>> verbs_;
};

}
