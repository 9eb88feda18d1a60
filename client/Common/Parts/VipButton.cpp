#include "client/Common/Parts/VipButton.h"

#include "base/Format.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

void VipButton::SetUp(const VORN::UserInfo& info, std::function<void()> callback) {
  limit_ = info.VipLimit;
  callback_ = std::move(callback);
  OnFrame();
}

void VipButton::OnFrame() {
  bool isMember = limit_ && *limit_ >= ServerClock::Now();
  limitText->Owner().SetActive(isMember);
  if (isMember) SetLimitTime(*limit_);
}

void VipButton::SetLimitTime(base::DateTimeOffset limitTime) {
  auto span = limitTime - ServerClock::Now();
  limitText->SetText(span.Days() > 0 ? base::Format("残り　{0}日　", span.Days())
                                     : base::Format("残り　{0}時間　", span.Hours()));
}

}
