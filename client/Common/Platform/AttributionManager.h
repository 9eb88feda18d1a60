#pragma once

#include <string>
#include <utility>
#include <vector>

#include "client/Api/Purchase/Product.h"

namespace Vorn {

struct AttributionEventString {
  static constexpr const char* RunGacha = "run_gacha";
  static constexpr const char* JoinCircle = "join_circle";
  static constexpr const char* AddFriend = "add_friend";
};

// Reports named events and purchases to the attribution service, which relates them to the advertisement that
// brought the player. This system has no such service: the events are written into the log.
class AttributionManager {
public:
  // Once, at the program's start; earlier events are lost.
  static void CreateAttributionObject() { isCreated_ = true; }

  using Values = std::vector<std::pair<std::string, std::string>>;
  static void SendEvent(const std::string& eventId, const Values& values = {});
  // After the server has validated the receipt.
  static void SendPurchaseEvent(const Product& product);
  // `currency` is an ISO code.
  static void SendPurchaseEvent(double revenue, const std::string& currency);

private:
  static inline bool isCreated_ = false;
};

}
