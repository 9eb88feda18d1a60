#pragma once

#include <vector>

#include "engine/Controls/Toggle.h"

namespace Vorn {

// One star: shown or hidden, and lit or dark.
class RarityImage : public engine::Component {
public:
  engine::Handle<engine::Toggle> rarityImage;
  FIELDS(rarityImage)

  void SetEnable(bool isLit) { rarityImage->SetOn(isLit); }
  void SetActive(bool isShown) { Owner().SetActive(isShown); }
};

// As many stars as the rarity, of which each evolution lights one (parts/stars). A count that the row can't
// show changes nothing.
class RarityImageGroup : public engine::Component {
public:
  std::vector<engine::Handle<RarityImage>> rarityImages;
  FIELDS(rarityImages)

  void SetRarity(int32_t rarityEnableCount);
  void SetEvolution(int32_t evolutionCount);
  int32_t RarityMaxCount() const { return int32_t(rarityImages.size()); }
};

}
