#include <algorithm>

#include "base/Format.h"
#include "client/Scenes/GachaDraw/GachaEffectCalcController.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/Label.h"

namespace Vorn {

std::vector<int32_t> GachaEffectCalcController::SimulateTenDraw() const {
  std::vector<int32_t> rarities;
  while (rarities.size() <= GuaranteedSlot) {
    int32_t die = Dice100();
    bool isAtLeast4 = die <= gachaRare5Rate + gachaRare4Rate || rarities.size() == GuaranteedSlot;
    rarities.push_back(die <= gachaRare5Rate ? 5 : isAtLeast4 ? 4 : 3);
  }
  return rarities;
}

std::map<int32_t, int32_t> GachaEffectCalcController::CountRare4(int32_t draws) const {
  std::map<int32_t, int32_t> tally;
  for (int32_t i = 0; i < draws; ++i) ++tally[int32_t(std::ranges::count(SimulateTenDraw(), 4))];
  return tally;
}

std::map<std::string, int32_t> GachaEffectCalcController::CountEffects(int32_t draws) const {
  std::map<std::string, int32_t> tally;
  for (int32_t i = 0; i < draws; ++i) {
    auto cards = SimulateTenDraw();
    auto roll = CreateGachaEffect(int32_t(cards.size()), int32_t(std::ranges::count(cards, 5)),
                                  int32_t(std::ranges::count(cards, 4)));
    auto count = [&](auto value, auto plain) {
      ++tally[value == plain ? "NoEffect" : base::EnumText(value)];
    };
    count(roll.tapToStart, GachaEffectTapStart::Normal);
    count(roll.suisou, GachaEffectSuisou::SkyBlue);
    count(roll.errorDialog, GachaEffectErrorDialog::SingleBlue);
    ++tally[base::EnumText(roll.lightPowder)];
    ++tally[base::EnumText(roll.proggressBar)];
  }
  std::string lines;
  for (auto& [name, times] : tally) lines += base::Format("[{0}]{1}\n", name, times);
  if (auto* text = engine::Loop::Find("ResultText")) text->Get<engine::Label>()->SetText(lines);
  return tally;
}

}
