#pragma once

// The server decides what a draw gives; these dice decide only how the show hints at it. Better draws tend
// to get brighter routes, and a rare card is sometimes shown as a lesser one first.

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "engine/Core/Object.h"

namespace Vorn {

class GachaEffectCalcController : public engine::Component {
public:
  MEMBER_ENUM(GachaEffectTapStart, Normal, Noise)
  // The colours of the water tank (suisou).
  MEMBER_ENUM(GachaEffectSuisou, SkyBlue, BlueRed, RedRainbow, BlueRainbow)
  MEMBER_ENUM(GachaEffectLightPowder, NonePowder, LightPowder)
  MEMBER_ENUM(GachaEffectProggressBar, NormalBar, RainbowBar)
  // The tens are the colour, the units the form.
  MEMBER_ENUM(GachaEffectErrorDialog, SingleBlue = 11, MultiBlue = 12, SingleYellow = 21, MultiYellow = 22,
              SingleRed = 31, MultiRed = 32)

  struct GachaSingleEffectData {
    // The rarity that is shown first.
    int32_t PreviewRare = 0;
    bool NoiseEffect = false;
    int32_t ResultRare = 0;
  };
  struct GachaEffectData {
    GachaEffectTapStart tapToStart = {};
    GachaEffectSuisou suisou = {};
    GachaEffectLightPowder lightPowder = {};
    GachaEffectProggressBar proggressBar = {};
    GachaEffectErrorDialog errorDialog = GachaEffectErrorDialog::SingleBlue;
    std::vector<GachaSingleEffectData> results;
    std::string debugText;
  };

  // A die below the first stages a rare-up; one from the second on adds noise.
  static constexpr int32_t RareUpEffectRate = 30, HiddenRareUpbleRate = 20;
  // The tenth card is always of rarity 4 or more, and never shown as 3.
  static constexpr std::size_t GuaranteedSlot = 9;

  // From 1 to 100. Tests replace it.
  std::function<int32_t()> Dice100 = Roll;

  GachaEffectData CreateGachaEffect(int32_t ghachaCount, int32_t rare5Count, int32_t rare4Count) const;
  GachaSingleEffectData CreateGachaEffectPrivateRareUp(int32_t rarity, bool isConfirm) const;
  std::vector<GachaSingleEffectData>
  CreateGachaEffectPrivateRareUp(const std::vector<int32_t>& rarities) const;

  // Rates are in percent.
  GachaEffectSuisou DiceSuisouEffect(int32_t BlueRedRate, int32_t redReinbowRate,
                                     int32_t blueReinbowRate) const;
  // 10 for blue, 20 for yellow, 30 for red.
  int32_t DiceErrorEffectColor(int32_t YellowRate, int32_t RedRate) const;

  // For developers who tune the rates above: how ten-draws with the usual chances of rare cards fall out.
  // Rarities of one draw.
  std::vector<int32_t> SimulateTenDraw() const;
  // Draws by the number of their cards of rarity 4.
  std::map<int32_t, int32_t> CountRare4(int32_t draws = SimulatedDraws) const;
  // Draws by each staging value that came up; the plain values count together as "NoEffect". A label named
  // "ResultText" shows them, one to a line.
  std::map<std::string, int32_t> CountEffects(int32_t draws = SimulatedDraws) const;

private:
  static constexpr int32_t gachaRare5Rate = 3, gachaRare4Rate = 15, SimulatedDraws = 10'000;

  static int32_t Roll();
};

}
