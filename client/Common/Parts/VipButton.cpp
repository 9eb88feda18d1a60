/*
 * Shows the remaining membership time and keeps the action for a tap.
 */
#include "client/Common/Parts/VipButton.h"

#include "base/Format.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

void VipButton::SetUp(const VORN::UserInfo& info, std::function<void()> callback) {
  // A limit equal to the present moment still counts as membership; without a limit the label is
  // hidden.
  bool isMember = info.VipLimit && *info.VipLimit >= ServerClock::Now();
  limitText->Owner().SetActive(isMember);
  callback_ = std::move(callback);
  if (isMember) SetLimitTime(*info.VipLimit);
}

void VipButton::SetLimitTime(base::DateTimeOffset limitTime) {
  auto span = limitTime - ServerClock::Now();
  // Hours appear only on the last day: 1 day and 5 hours show 1 day, 5 hours alone show 5.
  limitText->SetText(span.Days() > 0 ? base::Format("残り　{0}日　", span.Days())
                                     : base::Format("残り　{0}時間　", span.Hours()));
}

}
