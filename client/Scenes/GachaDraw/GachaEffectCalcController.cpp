#include "client/Scenes/GachaDraw/GachaEffectCalcController.h"

#include <algorithm>

#include "base/Random.h"

namespace Vorn {

int32_t GachaEffectCalcController::Roll() { return int32_t(base::Random::Between(1, 101)); }

auto GachaEffectCalcController::DiceSuisouEffect(int32_t BlueRedRate, int32_t redReinbowRate,
                                                 int32_t blueReinbowRate) const -> GachaEffectSuisou {
  int32_t die = Dice100();
  if (die <= blueReinbowRate) return GachaEffectSuisou::BlueRainbow;
  if (die <= blueReinbowRate + BlueRedRate) return GachaEffectSuisou::BlueRed;
  if (die <= blueReinbowRate + BlueRedRate + redReinbowRate) return GachaEffectSuisou::RedRainbow;
  return GachaEffectSuisou::SkyBlue;
}

int32_t GachaEffectCalcController::DiceErrorEffectColor(int32_t YellowRate, int32_t RedRate) const {
  int32_t die = Dice100();
  return die <= RedRate ? 30 : die <= RedRate + YellowRate ? 20 : 10;
}

auto GachaEffectCalcController::CreateGachaEffect(int32_t, int32_t rare5Count, int32_t rare4Count) const
    -> GachaEffectData {
  GachaEffectData data;
  bool hasManyRare = rare4Count + rare5Count >= 4;
  if (Dice100() < (hasManyRare ? 34 : 68)) data.tapToStart = GachaEffectTapStart::Noise;
  data.suisou = rare5Count >= 2   ? DiceSuisouEffect(10, 20, 60)
                : rare5Count == 1 ? DiceSuisouEffect(5 * rare4Count, 50, 0)
                                  : DiceSuisouEffect(10 * rare4Count, 0, 0);
  if (Dice100() < (rare4Count + 2 * rare5Count >= 3 ? 51 : 29)) {
    data.lightPowder = GachaEffectLightPowder::LightPowder;
  }
  if (data.suisou == GachaEffectSuisou::BlueRainbow) {
    data.proggressBar = GachaEffectProggressBar::RainbowBar;
    data.errorDialog = GachaEffectErrorDialog::MultiRed;
    return data;
  }
  if (Dice100() <= 30 * rare5Count) data.proggressBar = GachaEffectProggressBar::RainbowBar;
  // The rates of yellow and red by the draw's worth, from 3 or less to 8 or more.
  constexpr std::pair<int32_t, int32_t> colourRates[] = {{10, 0},  {70, 0}, {80, 0},
                                                         {20, 70}, {5, 90}, {3, 95}};
  auto [yellow, red] = colourRates[std::clamp(3 * rare5Count + rare4Count, 3, 8) - 3];
  data.errorDialog = GachaEffectErrorDialog(DiceErrorEffectColor(yellow, red) + (hasManyRare ? 2 : 1));
  return data;
}

auto GachaEffectCalcController::CreateGachaEffectPrivateRareUp(int32_t rarity, bool isConfirm) const
    -> GachaSingleEffectData {
  constexpr int32_t falseAlarmRate = 4;
  auto hasNoise = [this] { return Dice100() >= HiddenRareUpbleRate; };
  if (rarity <= 3) return {rarity, Dice100() <= falseAlarmRate && hasNoise(), rarity};
  if (Dice100() >= RareUpEffectRate) return {rarity, false, rarity};
  if (rarity == 5) {
    int32_t preview = Dice100() < RareUpEffectRate && !isConfirm ? 3 : 4;
    return {preview, hasNoise(), rarity};
  }
  if (isConfirm) return {rarity, false, rarity};
  return {3, hasNoise(), rarity};
}

auto GachaEffectCalcController::CreateGachaEffectPrivateRareUp(const std::vector<int32_t>& rarities) const
    -> std::vector<GachaSingleEffectData> {
  std::vector<GachaSingleEffectData> results;
  for (int32_t rarity : rarities) {
    results.push_back(CreateGachaEffectPrivateRareUp(rarity, results.size() == GuaranteedSlot));
  }
  return results;
}

}
