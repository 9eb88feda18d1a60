/*
 * Shows a row of stars and lights some of them, always filling from the first. Both methods check
 * the count before touching a star.
 */
#include "client/Common/Icons/RarityImageGroup.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"

namespace Vorn {

void RarityImageGroup::SetRarity(int32_t rarityEnableCount) {
  if (rarityEnableCount < 1 || rarityEnableCount > RarityMaxCount()) {
    return base::Log::Warn(base::Format("表示できるレアリティ以上の値が指定されました => {0} / {1}",
                                        rarityEnableCount, RarityMaxCount()));
  }
  // With five stars and a count of 3, stars 0 to 2 appear and 3 and 4 are hidden.
  for (int32_t i = 0; i < RarityMaxCount(); ++i) rarityImages[i]->SetActive(i < rarityEnableCount);
}

void RarityImageGroup::SetEvolution(int32_t evolutionCount) {
  auto enabled = std::ranges::count_if(rarityImages, [](auto& star) { return star->IsEnabled(); });
  if (evolutionCount > enabled) {
    return base::Log::Warn(
        base::Format("レアリティ以上の値が指定されました => {0} / {1}", evolutionCount, enabled));
  }
  // A count of 0 darkens the whole row.
  for (int32_t i = 0; i < RarityMaxCount(); ++i) rarityImages[i]->SetEnable(i < evolutionCount);
}

}
