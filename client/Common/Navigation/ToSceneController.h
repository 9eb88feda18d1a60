#pragma once

// Changes to the scenes that can be entered from bars, menus and banners. The server's banners name a
// destination by a keyword, which CheckToScene understands.

#include <cstdint>
#include <string>

#include "base/Text.h"
#include "client/Frame/SceneInfo.h"

namespace Vorn {

struct ToSceneController {
  // Closes the circles' overlay, and does nothing more when that scene is the active one.
  static void GoTo(const std::string& name, BridgeData bridgeData = {});
  // The depth comes from SceneDepths. Deleted, since a number would be taken for bridge data.
  static void GoTo(const std::string&, int32_t, BridgeData = {}) = delete;
  // The keywords are case-sensitive; an unknown one does nothing. Only the shop uses `value`.
  static void CheckToScene(const std::string& sceneName, const base::Text& value = nullptr);

  static void ToGacha() { GoTo("Gacha"); }
  static void ToCharacter() { GoTo("CardList"); }
  static void ToStory() { GoTo("ScenarioList"); }
  static void ToMission() { GoTo("Mission"); }
  // Opens the page that `value` names, or the default page.
  static void ToShop(const base::Text& value);
  // Opens the notices over the active scene.
  static void ToOshirase();
};

}
