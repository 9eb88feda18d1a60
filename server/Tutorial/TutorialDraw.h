#pragma once

// The new player's first draw. It may be repeated any number of times and grants nothing; the confirmation
// grants the last result and moves the tutorial on, once.

#include "core/Shared/Services/TutorialService.h"
#include "server/Gacha/Gachas.h"

namespace server {

class TutorialDraw {
public:
  // The tutorial's progress before and after the draw.
  static constexpr int32_t Due = 1, Confirmed = 10;

  explicit TutorialDraw(World& world);

  VORN::List<VORN::Ref<VORN::TutorialGachaResultInfo>> Roll(int64_t userId);
  VORN::Ref<VORN::TutorialGachaConfirmResultInfo> Confirm(int64_t userId, int32_t progress);

private:
  void CheckDue(int64_t userId) const;

  Database& database_;
  const GachaCatalog& catalog_;
  Gachas& gachas_;
  Players& players_;
  const Possessions& possessions_;
  // The unique card ids of the last draw.
  Shelf<int64_t, VORN::List<int64_t>> drawn_{database_, "tutorial draw"};
};

void RegisterTutorialDraw(World& world);

}
