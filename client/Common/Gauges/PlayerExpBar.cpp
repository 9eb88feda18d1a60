/*
 * Shows experience as the filled part of the current rank's range, at once or as an animation. The
 * user experience table gives each rank's range, from which the fill is worked out. The animation
 * is a routine that adds a point, changes rank where a range ends, redraws and waits for the next
 * frame, with a sound for as long as it runs.
 */
#include "client/Common/Gauges/PlayerExpBar.h"

#include <algorithm>

#include "client/Sound/SoundManager.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

using RankRow = UserExpTableObzekt::Obzekt;

// Both ends of a range belong to it. Experience beyond the highest rank's range yields that rank's
// row, so the bar stays full there. Null means an empty table or an amount that no range covers.
const RankRow* RowOfExp(int64_t exp) {
  const RankRow* top = nullptr;
  for (const RankRow& row : MasterDataCollection::GetAllUserExpTables()) {
    if (row.expMin <= exp && exp <= row.expMax) return &row;
    if (!top || row.rank > top->rank) top = &row;
  }
  return top && exp >= top->expMax ? top : nullptr;
}

const RankRow* RowOfRank(int32_t rank) {
  for (const RankRow& row : MasterDataCollection::GetAllUserExpTables()) {
    if (row.rank == rank) return &row;
  }
  return nullptr;
}

float FillOf(int64_t exp, const RankRow& row) {
  // A range of a single value counts as full, which also avoids dividing by zero.
  if (row.expMax == row.expMin) return 1;
  // With a range from 100 to 199, 150 gives 50 / 99, about 0.51. The clamp keeps amounts past the
  // last rank at 1.
  return std::clamp(float(exp - row.expMin) / float(row.expMax - row.expMin), 0.f, 1.f);
}

}

void PlayerExpBar::SetGauge(int64_t exp) {
  if (auto* row = RowOfExp(exp)) maskGauge->SetFill(FillOf(exp, *row));
}

void PlayerExpBar::PlayGaugeAnimation(int64_t beforeExp, int64_t addExp,
                                      std::function<void(int32_t)> onRankup,
                                      std::function<void()> onComplete) {
  // With nothing to add or no rank to start from, the end is shown and reported before this
  // returns. The check also guarantees Animate a row. onComplete must be callable, while onRankup
  // may be empty.
  if (addExp <= 0 || !RowOfExp(beforeExp)) {
    SetGauge(beforeExp, addExp);
    return onComplete();
  }
  gaugeAnimation_.Stop();
  gaugeAnimation_ = Start(Animate(beforeExp, beforeExp + addExp, std::move(onRankup), std::move(onComplete)));
}

engine::Routine<> PlayerExpBar::Animate(int64_t exp, int64_t endExp, std::function<void(int32_t)> onRankup,
                                        std::function<void()> onComplete) {
  const RankRow* row = RowOfExp(exp);
  isSounding_ = true;
  SoundManager::Instance().PlaySE(SoundId::SE_BattleResultEXP, true, false);
  while (exp < endExp) {
    // The point is added first, then compared. Without a next rank the old row stays and the bar
    // remains full.
    if (auto* next = ++exp > row->expMax ? RowOfRank(row->rank + 1) : nullptr) {
      row = next;
      if (onRankup) onRankup(row->rank);
    }
    maskGauge->SetFill(FillOf(exp, *row));
    co_await engine::NextFrame();
  }
  // Cleared before onComplete runs, so a bar that is destroyed from there does not stop the sound
  // a second time.
  isSounding_ = false;
  SoundManager::Instance().StopSE(SoundId::SE_BattleResultEXP);
  onComplete();
}

void PlayerExpBar::OnDestroyed() {
  // Covers a bar that goes away in the middle of the animation, before Animate gets to its own
  // StopSE.
  if (isSounding_) SoundManager::Instance().StopSE(SoundId::SE_BattleResultEXP);
}

}
