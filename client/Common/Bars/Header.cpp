#include "client/Common/Bars/Header.h"

#include "base/Format.h"
#include "client/Api/Delivery.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

std::string Capped(int64_t amount, int64_t limit) {
  return amount > limit ? base::Format("{0:N0}+", limit) : base::Format("{0:N0}", amount);
}

}

void Header::Setup(const VORN::Ref<VORN::UserInfo>& info) {
  userName->SetText(info->Name);
  userRank->SetText(base::Format("Rank<size=36>{0}</size>", info->UserPropertyInfo->Rank));
  SetUserPropertyInfo(*info);
  userProfileIcon->SetImage(info->ProfileIconId);
  userProfileIcon->SetFrame(info->ProfileIconFrameId);
  userProfileIcon->SetOfficialMark(info->UserKind == VORN::UserKind::Official);
  userCircleInfo->SetActive(false);
  SetCircleInfo();
}

void Header::SetUserPropertyInfo(const VORN::UserInfo& info) {
  userBillingStone->SetText(Capped(Account::headerInfo->GemInfo->BalancePoint, billingStoneLimit));
  userGachaStone->SetText(Capped(info.UserPropertyInfo->GachaGem, gachaStoneLimit));
  userCurrency->SetText(Capped(info.UserPropertyInfo->Gold, goldLimit));
}

void Header::SetCircleInfo() {
  std::optional<base::DateTimeOffset> lastTime;
  const VORN::CircleStaminaInfo* last = nullptr;
  for (auto& info : Account::headerInfo->CircleStaminaInfoList) {
    // Of equal times the later entry counts.
    if (lastTime && (!info->LastUseStaminaAt || *info->LastUseStaminaAt < *lastTime)) continue;
    last = &*info;
    lastTime = info->LastUseStaminaAt;
  }
  if (!last) return;
  userCircleInfo->SetActive(true);
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    if (circle->Id == last->CircleId) circleName->SetText(circle->Name);
  }
  gauge->StartTimer(last->CircleId);
}

}
