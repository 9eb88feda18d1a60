#include "client/Common/Stamina/StaminaDialogs.h"

#include "base/Format.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Common/Gauges/StaminaGauge.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/ShowEntries.h"
#include "core/State/Account.h"

namespace Vorn {

using namespace VORN;

void CircleInfoView::SetUp(Ref<CircleInfo> info, int32_t stamina, Action action) {
  keepCircleInfo = info;
  callback = std::move(action);
  nameText->SetText(info->Name);
  gauge->SetGauge(stamina);
  gauge->SetStaminaNum(stamina);
  selectButton->SetInteractable(stamina < maxLimitStamina);
}

StaminaUseCircleSelectDialog& StaminaUseCircleSelectDialog::Create() {
  return Instantiate<StaminaUseCircleSelectDialog>("stamina/Circles");
}

void StaminaUseCircleSelectDialog::SetUp(const List<Ref<CircleInfo>>& infos,
                                         const CircleInfoView::Action& callback) {
  auto known = infos;
  std::erase_if(known, [](auto& info) { return !StaminaIn(info->Id); });
  ShowEntries<CircleInfoView>(
      *rowParent, known, [&](auto& row, auto& info) { row.SetUp(info, *StaminaIn(info->Id), callback); });
}

void StaminaHealItem::SetUpStamina(const ItemObzekt::Obzekt& obzekt, StaminaItemAction callback) {
  auto owned = Holdings::FindItem(obzekt.id);
  icon->SetDatum("Item", obzekt.id);
  Show(obzekt.name, obzekt.effectValue1, owned ? owned->Quantity : 0, [=] { callback(obzekt, owned); });
}

void StaminaHealItem::SetUpBillingPoint(const Text& path, int32_t effectAmount, int32_t consumptionAmount,
                                        StaminaStoneAction callback) {
  int64_t balance = Account::headerInfo->GemInfo->BalancePoint;
  icon->SetDatum("Gem", 0);
  Show("煌貨", effectAmount, balance < consumptionAmount ? 0 : balance, [=] { callback(path); });
}

void StaminaHealItem::Show(const Text& name, int64_t effect, int64_t owned, std::function<void()> choose) {
  nameText->SetText(name);
  effectText->SetText(base::Format("スタミナが{0}回復する", effect));
  greyOut->SetActive(owned <= 0);
  actionButton->SetInteractable(owned > 0);
  if (owned > 0) icon->SetQuantity(owned);
  choose_ = owned > 0 ? std::move(choose) : nullptr;
}

StaminaUseItemDialog& StaminaUseItemDialog::Create() {
  return Instantiate<StaminaUseItemDialog>("stamina/Payments");
}

void StaminaUseItemDialog::SetUp(const StaminaItemAction& itemAction,
                                 const StaminaStoneAction& billingStoneAction) {
  auto items = MasterDataCollection::FindItemsByType("Stamina");
  auto rows = ShowChildren<StaminaHealItem>(*rowParent, items.size() + 1);
  for (std::size_t i = 0; i < items.size(); ++i) rows[i]->SetUpStamina(*items[i], itemAction);
  rows.back()->SetUpBillingPoint("icon_dia", StoneEffect, StoneCost, billingStoneAction);
}

StaminaUseQuantitySelectDialog& StaminaUseQuantitySelectDialog::Create() {
  return Instantiate<StaminaUseQuantitySelectDialog>("stamina/Quantity");
}

void StaminaUseQuantitySelectDialog::Initialize(const Text& name, const Text& imagePath, int32_t nowStamina,
                                                int64_t haveItemCount, int32_t effectAmount,
                                                int32_t consumptionAmount) {
  this->nowStamina = nowStamina;
  this->haveItemCount = haveItemCount;
  this->effectAmount = effectAmount;
  this->consumptionAmount = consumptionAmount;
  useCount = minUseNum;
  circleNameText->SetText(name);
  beforeText->SetText(std::to_string(haveItemCount));
  auto itemId = CircleUtility::ParseId(imagePath);
  icon->SetDatum(itemId ? "Item" : "Gem", itemId.value_or(0));
  ShowCount();
}

bool StaminaUseQuantitySelectDialog::CanUseOneMore() const {
  return UseResourceCount() + consumptionAmount <= haveItemCount &&
         nowStamina + effectAmount * (useCount + 1) <= maxHealNum;
}

void StaminaUseQuantitySelectDialog::Plus() {
  if (CanUseOneMore()) ++useCount;
  ShowCount();
}

void StaminaUseQuantitySelectDialog::Minus() {
  if (useCount > minUseNum) --useCount;
  ShowCount();
}

void StaminaUseQuantitySelectDialog::ShowCount() {
  UpdatePlusButton(CanUseOneMore());
  UpdateMinusButton(useCount > minUseNum);
  int32_t gained = effectAmount * useCount;
  useCountText->SetText(std::to_string(useCount));
  afterText->SetText(std::to_string(haveItemCount - UseResourceCount()));
  healText->SetText(base::Format("スタミナ{0}回復", gained));
  gauge->SetGauge(nowStamina + gained);
  gauge->SetStaminaNum(nowStamina + gained);
}

}
