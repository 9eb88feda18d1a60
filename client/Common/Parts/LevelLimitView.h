/*
 * Setup sets the stars and decides which cap labels are visible, while SetLevelLimitLabel changes
 * only their texts.
 */
#pragma once

#include "client/Common/Icons/RarityImageGroup.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A card's stars, and under each the level cap of that evolution (parts/level-limits).
class LevelLimitView : public engine::Component {
public:
  engine::Handle<RarityImageGroup> rarityImageGroup;
  std::vector<engine::Handle<engine::Label>> levelLimitLabels;
  FIELDS(rarityImageGroup, levelLimitLabels)

  void Setup(int32_t rarity, int32_t evolutionCount) {
    rarityImageGroup->SetRarity(rarity);
    rarityImageGroup->SetEvolution(evolutionCount);
    // The parameter counts down by one for each label: rarity 3 shows the first three and hides
    // the rest.
    for (auto& label : levelLimitLabels) label->Owner().SetActive(rarity-- > 0);
  }
  void SetLevelLimitLabel(const std::vector<int32_t>& levelLimits) {
    // Stops at the end of the shorter list; labels beyond the given limits keep their text.
    for (std::size_t i = 0; i < levelLimits.size() && i < levelLimitLabels.size(); ++i) {
      levelLimitLabels[i]->SetText(std::to_string(levelLimits[i]));
    }
  }
};

}
