/*
 * Takes an order line apart word by word and hands it to the handler added for its first word. The
 * reading methods share one stream, so a handler has to read its arguments in the order in which
 * they were written. Refuse puts the whole line in front of the reason.
 */
#include "server/Orders/Orders.h"

#include <iomanip>

#include "server/Players/Players.h"

namespace server {

bool Order::IsOver() { return (words_ >> std::ws).eof(); }

std::string Order::Word() {
  std::string word;
  if (!(words_ >> std::quoted(word))) Refuse("a word is missing");
  return word;
}

int64_t Order::Number() {
  int64_t number = 0;
  if (!(words_ >> number)) Refuse("a whole number is missing");
  return number;
}

double Order::Real() {
  double number = 0;
  if (!(words_ >> number)) Refuse("a number is missing");
  return number;
}

int64_t Order::Player() {
  auto name = Word();
  auto userId = players_.FindByName(name);
  if (!userId) Refuse("nobody is called " + name);
  return *userId;
}

// With no words left this gives an empty string instead of a Refusal.
std::string Order::Rest() {
  std::string rest;
  std::getline(words_ >> std::ws, rest);
  return rest;
}

void Order::Refuse(const std::string& why) const { throw Refusal(InvalidArgument, line_ + ": " + why); }

Orders::Orders(World& world) : players_(world.Get<Players>()) {}

Obeyed Orders::Obey(const std::string& line) const {
  Order order(line, players_);
  auto verb = verbs_.find(order.Word());
  if (verb == verbs_.end()) order.Refuse("there is no such order");
  verb->second(order);
  return {order.answer, order.afterwards};
}

}
