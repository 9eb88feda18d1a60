#pragma once

// The screens that can be reached from everywhere, also by the words with which the server's banners name
// them.

#include <cstdint>
#include <string>

#include "base/Text.h"
#include "client/Frame/SceneInfo.h"

namespace Vorn {

struct ToSceneController {
  // Nothing happens when that scene stands already.
  static void GoTo(const std::string& name, BridgeData bridgeData = {});
  // The depth is the scene's own (SceneDepths); a number would else pass as bridge data.
  static void GoTo(const std::string&, int32_t, BridgeData = {}) = delete;
  // By a banner's words, to the letter; others lead nowhere. Only the shop reads `value`.
  static void CheckToScene(const std::string& sceneName, const base::Text& value = nullptr);

  static void ToGacha() { GoTo("Gacha"); }
  static void ToCharacter() { GoTo("CardList"); }
  static void ToStory() { GoTo("ScenarioList"); }
  static void ToMission() { GoTo("Mission"); }
  // On the page that `value` names, else on its first.
  static void ToShop(const base::Text& value);
  // The notices open over the scene that stands.
  static void ToOshirase();
};

}
