#include "client/Common/Bars/Header.h"

#include <algorithm>
#include <optional>

#include "base/Format.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Common/Bars/AccountTasks.h"
#include "client/Common/Menu/MenuDialogContent.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

// All that the bar is made of, packed.
std::string Known() {
  return VORN::Pack(*Account::headerInfo) + VORN::Pack(Delivery::Circle::SubscribedCircles());
}

std::string Capped(int64_t amount, int64_t limit) {
  return amount > limit ? base::Format("{0:N0}+", limit) : base::Format("{0:N0}", amount);
}

}

void Header::ToMenu() {
  auto& menu = Instantiate<MenuDialogContent>("menu/Menu");
  menu.onKeepAction = [this](int64_t honorId) { return CallUpdate(honorId); };
  menu.onKeepPassword = [this](auto& password) { CallUpdatePassword(password); };
  menu.openHonor = [this] { return CallHonorInfo(); };
  menu.accountDeletePasswordIssue = [this](auto& id) {
    AccountTasks::RequestDeletion(*this, id, [this] { ToMenu(); });
  };
  callbackMenu = [this] { PasswordSetFinish(); };
  menu.OpenDialog(ButtonType::Positive);
}

void Header::PasswordSetFinish() {
  CheckDialog("設定しました。", [this] { ToMenu(); });
}

void Header::ToStamina() {
  if (Delivery::Circle::SubscribedCircles().empty()) return CheckDialog("所属しているサークルがありません");
  Destinations::Open("StaminaRecovery", engine::Handle<Header>(this));
}

void Header::ToShop() {
  std::function<void()> completeBuyCallback = [self = engine::Handle<Header>(this)] {
    if (self.Lives()) self->CompleteBuy();
  };
  Destinations::Open("ShopDialog", completeBuyCallback);
}

void Header::CompleteBuy() {
  OnFrame();
  bought_();
}

void Header::OnFrame() {
  if (!shown_.empty() && Account::headerInfo && shown_ != Known()) Setup(Account::headerInfo->UserInfo);
}

void Header::Setup(const VORN::Ref<VORN::UserInfo>& info) {
  shown_ = Known();
  userName->SetText(info->Name);
  userRank->SetText(base::Format("Rank<size=36>{0}</size>", info->UserPropertyInfo->Rank));
  SetUserPropertyInfo(*info);
  userProfileIcon->SetImage(info->ProfileIconId);
  userProfileIcon->SetFrame(info->ProfileIconFrameId);
  userProfileIcon->SetOfficialMark(info->UserKind == VORN::UserKind::Official);
  ShowCircleInfo(false);
  SetCircleInfo();
}

void Header::UpdateStamina(int64_t circleId, const VORN::List<VORN::Ref<VORN::StaminaResourceInfo>>& list) {
  SetCircleInfo();
  auto isGem = [](auto& payment) { return payment->Resource == VORN::StaminaResource::Gem; };
  if (std::ranges::any_of(list, isGem)) SetUserPropertyInfo(*Account::headerInfo->UserInfo);
  if (!circleCellStaminaGauge) return;
  for (auto* other : circleCellStaminaGauge->GetAllBelow<StaminaGauge>()) {
    if (other->CurrentCircleId() == circleId) other->StartTimer(circleId);
  }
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
  ShowCircleInfo(true);
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    if (circle->Id == last->CircleId) circleName->SetText(circle->Name);
  }
  gauge->StartTimer(last->CircleId);
}

void Header::ShowCircleInfo(bool isShown) {
  userCircleInfo->SetActive(isShown);
  noCircleInfo->SetActive(!isShown);
}

}
