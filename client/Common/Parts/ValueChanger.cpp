/*
 * Moves a number by a fixed step within its range, then redraws it and tells the listeners.
 */
#include "client/Common/Parts/ValueChanger.h"

#include <algorithm>

#include "base/Format.h"

namespace Vorn {

void ValueChanger::Setup(int64_t initValue, int64_t maxValue, int64_t minValue, int64_t changeValue,
                         bool isLoop) {
  value_ = initValue, maxValue_ = maxValue, minValue_ = minValue, changeValue_ = changeValue;
  isLoop_ = isLoop, isSetuped_ = true;
}

void ValueChanger::Step(int64_t by) {
  if (!isSetuped_) return;
  // Wider than the value, so that a step beyond its range can't overflow.
  __int128 next = __int128(value_) + by;
  // Wrapping lands exactly on the other end and drops the excess: in a range of 1 to 10, 9 plus 3
  // gives 1. Without looping the clamp below gives 10.
  if (isLoop_ && by > 0 && next > maxValue_) next = minValue_;
  if (isLoop_ && by < 0 && next < minValue_) next = maxValue_;
  value_ = int64_t(std::max<__int128>(std::min<__int128>(next, maxValue_), minValue_));
  ShowValue();
  // Fires after each step, even when the clamp has left the value unchanged.
  changed(value_);
}

void ValueChanger::ShowValue() {
  valueText->SetText(base::Format(format_.empty() ? "{0}" : format_, value_));
}

}
