/*
 * Asks for the player's age bracket when none is registered for the current month. The check
 * fetches the limit and, if needed, opens a dialog with a button for each bracket. A tap leads to
 * a confirmation, and only its second button sends the choice to the server, after which a last
 * dialog reports what was registered. One number, the button's index, goes through all these steps
 * as the bracket. The selection, the confirmation and the report are built from the same body
 * template.
 */
#include "client/Common/Buying/BillingLimitation.h"

#include "base/Format.h"
#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

namespace {
constexpr const char* Title = "購入制限について";
}

void BillingLimitationDialogContent::SetText(bool isActive, const base::Text& value) {
  text->Owner().SetActive(isActive);
  text->SetText(value);
}

// The id must be below ButtonCount(). A call with an action adds a listener and removes none, so a
// body gets its actions once, when it is fresh.
void BillingLimitationDialogContent::SetButton(bool isActive, int32_t id,
                                               std::function<void(int32_t)> action) {
  auto& button = *buttons.at(size_t(id));
  button.Owner().SetActive(isActive);
  button.SetInteractable(bool(action));
  if (action) button.clicked.Add([action, id] { action(id); });
}

engine::Routine<> BillingLimitationBase::CheckBillingLimitation(std::function<void()> closeAction) {
  Loading busy;
  auto info = co_await ShopSceneApi::GetBillingLimitation();
  // When the fetch brings nothing, no dialog opens and closeAction does not run.
  if (info && !IsRegistered(*info)) SelectBillingLimitation(closeAction);
}

bool BillingLimitationBase::IsRegistered(const VORN::BillingLimitationInfo& info) {
  // The month is compared as text, so a limit registered for "202405" stops counting when the
  // server clock reaches "202406".
  return info.AgeType != VORN::AgeType::Undefined &&
         info.AvaiableMonth == base::Format("{0:yyyyMM}", ServerClock::Now());
}

void BillingLimitationBase::SelectBillingLimitation(std::function<void()> closeAction) {
  auto& body = Instantiate<BillingLimitationDialogContent>(billingLimitationDialogContent);
  body.SetText(false, "");
  for (int32_t id = 0; id < body.ButtonCount(); ++id)
    body.SetButton(true, id, Bound(*this, [this](int32_t chosen) { ApproveBillingLimitation(chosen); }));
  auto closed = Bound(*this, [closeAction](Dialog&) {
    DialogManager::Instance()->AllClose();
    if (closeAction) closeAction();
  });
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting(Title, {{0, "閉じる"}}, nullptr, closed), body);
}

void BillingLimitationBase::ApproveBillingLimitation(int32_t selectId) {
  // Two numbers meet here: id is the button of this dialog, selectId the bracket tapped before.
  // With id 0 nothing is sent.
  auto selected = Bound(*this, [this, selectId](int32_t id) {
    if (id == 1) Start(SetBillingLimitation(selectId));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(Title, {{0, "キャンセル", ButtonType::Negative}, {1, "決定"}}, selected),
      CreateSummary("下記にて登録します。\n一度登録すると翌月まで変更できません。\nよろしいでしょうか？\n",
                    selectId));
}

engine::Routine<> BillingLimitationBase::SetBillingLimitation(int32_t selectId) {
  Loading busy;
  // The report opens only after the server has accepted the bracket.
  if (co_await ShopSceneApi::SetBillingLimitation(ShopUtility::GetAgeType(selectId)))
    CompleteBillingLimitation(selectId);
}

void BillingLimitationBase::CompleteBillingLimitation(int32_t selectId) {
  auto closed = [](Dialog&) { DialogManager::Instance()->AllClose(); };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(Title, {{0, "閉じる"}}, nullptr, closed),
      CreateSummary("下記にて登録しました。\n翌月まで変更できません。\n", selectId));
}

BillingLimitationDialogContent& BillingLimitationBase::CreateSummary(const base::Text& text,
                                                                     int32_t selectId) const {
  auto& body = Instantiate<BillingLimitationDialogContent>(billingLimitationDialogContent);
  body.SetText(true, text);
  // With three buttons and selectId 1, buttons 0 and 2 are hidden, and 1 shows but takes no tap
  // because its action is null.
  for (int32_t id = 0; id < body.ButtonCount(); ++id) body.SetButton(id == selectId, id, nullptr);
  return body;
}

}
