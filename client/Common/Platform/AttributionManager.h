#pragma once

#include <string>
#include <utility>
#include <vector>

namespace Vorn {

struct AttributionEventString {
  static constexpr const char* RunGacha = "run_gacha";
  static constexpr const char* JoinCircle = "join_circle";
  static constexpr const char* AddFriend = "add_friend";
};

// Tells the service that counts installations what the player has done, by name. There is none on this
// system: what would be sent is written into the log.
class AttributionManager {
public:
  // Once, at the program's start; earlier events are lost.
  static void CreateAttributionObject() { isCreated_ = true; }

  using Values = std::vector<std::pair<std::string, std::string>>;
  static void SendEvent(const std::string& eventId, const Values& values = {});
  // A purchase that the server has confirmed; the currency by its three letters.
  static void SendPurchaseEvent(double revenue, const std::string& currency);

private:
  static inline bool isCreated_ = false;
};

}
