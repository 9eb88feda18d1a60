#pragma once

#include "client/Api/Gacha/GachaDatum.h"

namespace Vorn {

// Sample gachas for trying a view without a server. Their payment has no type, so their buttons show no
// price.
struct GachaTestData {
  using Gachas = std::vector<VORN::Ref<GachaDatum>>;

  static Gachas CharacterGachaTestData() { return {Sample(1, {1, 10}), Sample(2, {1})}; }
  static Gachas TacticsGachaTestData() { return {Sample(1, {1, 10}), Sample(2, {10})}; }

private:
  static GachaDatum Sample(int64_t id, std::initializer_list<int32_t> counts) {
    GachaDatum gacha{.Id = id};
    for (auto count : counts)
      gacha.DrawData.push_back(GachaDrawDatum{VORN::GachaResourceInfo{.Count = 300}, count});
    return gacha;
  }
};

}
