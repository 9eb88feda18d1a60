/*
 * Changes scenes for bars, menus and banners. The scene shortcuts all end in GoTo, which looks up
 * the depth and asks SceneManager for a fade. The notices are no scene, so they are opened through
 * Destinations instead.
 */
#include "client/Common/Navigation/ToSceneController.h"

#include "client/Api/Shop/ShopBridgeDatum.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneDepths.h"
#include "client/Frame/SceneManager.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

namespace {

using VORN::ShopCategory;

// The words that a banner may give as the shop's value: "Daily" leads to the normal category with
// the daily subcategory, "Skin" to the skin sets.
constexpr std::pair<const char*, ShopSelectLineup> ShopPages[] = {
    {"Limited", {ShopCategory::Normal, ShopSubCategory::Limited}},
    {"Skin", {ShopCategory::SetSkin, ShopSubCategory::None}},
    {"Premium", {ShopCategory::Normal, ShopSubCategory::Premium}},
    {"Daily", {ShopCategory::Normal, ShopSubCategory::Daily}},
    {"Dia", {ShopCategory::Normal, ShopSubCategory::Dia}},
};

}

void ToSceneController::GoTo(const std::string& name, BridgeData bridgeData) {
  auto depth = SceneDepths::Of(name);
  if (!depth) return base::Log::Mistake("There is no scene " + name);
  // Done before the check for the active scene, so that choosing the scene beneath the overlay
  // still uncovers it. An unknown name has returned by now and leaves the overlay open.
  FrameHooks::Get().Communication.Close();
  if (base::SameLetters(engine::Scenes::Current(), name)) return;
  SceneManager::NextScene({name, *depth, TransitionType::Fade, std::move(bridgeData)});
}

void ToSceneController::CheckToScene(const std::string& sceneName, const base::Text& value) {
  if (sceneName == "Gacha") return ToGacha();
  if (sceneName == "CardList") return ToCharacter();
  if (sceneName == "Shop") return ToShop(value);
  if (sceneName == "ScenarioList") return ToStory();
  if (sceneName == "Oshirase") return ToOshirase();
  if (sceneName == "Mission") return ToMission();
}

void ToSceneController::ToShop(const base::Text& value) {
  auto datum = std::make_shared<ShopBridgeDatum>();
  for (auto& [name, page] : ShopPages) {
    // Without a match the datum keeps its initial lineup, which stands for the default page.
    if (value == name) datum->SelectLineup = page;
  }
  GoTo("Shop", datum);
}

void ToSceneController::ToOshirase() { Destinations::Open("Oshirase"); }

}
