/*
 * Runs a stamina recovery as a chain of dialogs: circle, means of payment, quantity, then the
 * request. Both means of payment are packed into a Payment and meet in OpenQuantity, which settles
 * the circle, asks for the count and starts StaminaHeal. OpenSelectCircle sets beganWithCircles_
 * and nothing here resets it, so from then on the component uses the chosen circle_ and leads back
 * when a dialog is closed.
 */
#include "client/Common/Stamina/StaminaRecovery.h"

#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/Account.h"

namespace Vorn {

using namespace VORN;

static constexpr const char* Title = "スタミナ回復";

StaminaRecovery& StaminaRecovery::On(engine::Object& object) {
  auto* recovery = object.Get<StaminaRecovery>();
  return recovery ? *recovery : object.Add<StaminaRecovery>();
}

void StaminaRecovery::OpenSelectCircle() {
  beganWithCircles_ = true;
  DialogManager::Instance()->OnCloseCurrentDialog();
  auto& body = StaminaUseCircleSelectDialog::Create();
  body.SetUp(Delivery::Circle::SubscribedCircles(), Bound(*this, [this](auto& circle) {
               // Kept in the member because the choice is needed only two dialogs later, in
               // OpenQuantity.
               circle_ = circle;
               OpenSelectUseItem();
             }));
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting(Title, {{0, "閉じる", ButtonType::Negative}}),
                                        body);
}

void StaminaRecovery::OpenSelectUseItem() {
  DialogManager::Instance()->OnCloseCurrentDialog();
  auto& body = StaminaUseItemDialog::Create();
  body.SetUp(Bound(*this, [this](auto& row, auto& owned) { OpenUseItemStaminaCheck(row, owned); }),
             Bound(*this, [this](auto& path) { OpenUseBillingStoneStaminaCheck(path); }));
  // The id is ignored, as the dialog has a single button.
  auto onSelect = Bound(*this, [this](int32_t) {
    if (beganWithCircles_) OpenSelectCircle();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(Title, {{0, "閉じる", ButtonType::Negative}}, onSelect), body);
}

void StaminaRecovery::OpenUseItemStaminaCheck(const ItemObzekt::Obzekt& row, const Ref<UserItemInfo>& owned) {
  // One use takes one item, hence the cost of 1; the item's first effect value is what a use
  // restores.
  OpenQuantity({Title,
                {StaminaResource::Item, 0, owned->Id},
                std::to_string(row.id),
                owned->Quantity,
                int32_t(row.effectValue1),
                1});
}

void StaminaRecovery::OpenUseBillingStoneStaminaCheck(const Text& imagePath) {
  OpenQuantity({"情報",
                {StaminaResource::Gem},
                imagePath,
                Account::headerInfo->GemInfo->BalancePoint,
                StaminaUseItemDialog::StoneEffect,
                StaminaUseItemDialog::StoneCost});
}

void StaminaRecovery::OpenQuantity(const Payment& payment) {
  // Without a circle nothing opens, and the payment dialog stays as it is, because it is closed
  // only after this check.
  auto circle = beganWithCircles_ ? circle_ : Delivery::Circle::SelectCircle();
  if (!circle) return;
  if (beganWithCircles_) DialogManager::Instance()->OnCloseCurrentDialog();
  engine::Handle<StaminaUseQuantitySelectDialog> body = &StaminaUseQuantitySelectDialog::Create();
  body->Initialize(circle->Name, payment.imagePath, StaminaIn(circle->Id).value_or(0), payment.owned,
                   payment.effect, payment.cost);
  auto onSelect = Bound(*this, [this, body, circle, resource = payment.resource](int32_t id) {
    // Any id but 1 counts as cancelling. The payment dialog has to be opened again only where it
    // was closed above.
    if (id != 1) {
      if (beganWithCircles_) OpenSelectUseItem();
      return;
    }
    Ref<StaminaResourceInfo> paid = resource;
    // Read before AllClose, since the count lives in the body of a dialog that is about to close.
    paid->Amount = body->UseResourceCount();
    DialogManager::Instance()->AllClose();
    // The message comes after AllClose, which would otherwise close it too. The cast to void gives
    // both branches the same type.
    paid->Amount < 1 ? CheckDialog("アイテムを選択して下さい") : void(Start(StaminaHeal(circle->Id, {paid})));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(payment.title, {{0, "キャンセル", ButtonType::Negative}, {1, "使用する"}},
                          onSelect),
      body);
}

engine::Routine<> StaminaRecovery::StaminaHeal(int64_t circleId, Resources list) {
  if (co_await ItemBoxApi::HealStamina(circleId, list)) CheckDialog("回復しました。");
}

void StaminaRecovery::CheckDialog(const Text& text) { DialogManager::Instance()->OpenMessage("情報", text); }

}
