#include "client/Common/Bars/ToSceneController.h"

#include "client/Api/ShopBridgeDatum.h"
#include "client/Common/Bars/Destinations.h"
#include "client/Frame/SceneManager.h"
#include "engine/Core/Scenes.h"
#include "engine/Files/Assets.h"

namespace Vorn {

namespace {

using VORN::ShopCategory;

constexpr std::pair<const char*, ShopSelectLineup> ShopPages[] = {
    {"Limited", {ShopCategory::Normal, ShopSubCategory::Limited}},
    {"Skin", {ShopCategory::SetSkin, ShopSubCategory::None}},
    {"Premium", {ShopCategory::Normal, ShopSubCategory::Premium}},
    {"Daily", {ShopCategory::Normal, ShopSubCategory::Daily}},
    {"Dia", {ShopCategory::Normal, ShopSubCategory::Dia}},
};

}

bool ToSceneController::Exists(const std::string& name) {
  return engine::Bundle::BuiltIn().Source().Read("scenes/" + name + ".txt").has_value();
}

void ToSceneController::GoTo(const std::string& name, int32_t depth, BridgeData bridgeData) {
  if (base::SameLetters(engine::Scenes::Current(), name) || !Exists(name)) return;
  SceneManager::NextScene({name, depth, TransitionType::Fade, std::move(bridgeData)});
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
    if (value == name) datum->SelectLineup = page;
  }
  GoTo("Shop", 1, datum);
}

void ToSceneController::ToOshirase() { Destinations::Open("Oshirase"); }

}
