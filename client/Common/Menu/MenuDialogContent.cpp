/*
 * Turns the menu's entries into dialogs: a method makes a body, fills it where needed, and gives
 * it to Show or Ask, which add the buttons and pass it to the dialog manager. Button 0 closes, and
 * button 1, where there is one, carries the task out. Work for the server goes through the actions
 * set from outside. Choosing an honor is a loop of fetching, choosing, saving and confirming, and
 * the profile is a scene to move to, not a dialog.
 */
#include "client/Common/Menu/MenuDialogContent.h"

#include "client/Common/Account/AccountDeleteDialog.h"
#include "client/Common/Account/HelpListDialog.h"
#include "client/Common/Account/InquiryDialogContent.h"
#include "client/Common/Account/RelatedSitesDialogContent.h"
#include "client/Common/Account/TakeoverIssuanceDialogContent.h"
#include "client/Common/Honors/HonorDialogContent.h"
#include "client/Common/Menu/BillingStoneCheckDialogContent.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Common/SoundSetting/SoundSettingContent.h"
#include "client/Frame/FrameHooks.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Legal/ExplanationOfTerms.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

namespace {

void Show(SimpleDialogSetting setting, DialogContent& body) {
  DialogManager::Instance()->OpenDialog(std::move(setting), body);
}

// With nothing to decide.
void Show(const char* title, DialogContent& body) { Show({title, {{0, "閉じる"}}}, body); }

// `accept` gets the body when the player goes on; everything is closed by then.
template <class Body>
void Ask(const char* title, const char* caption, Body& body, std::function<void(Body&)> accept) {
  // The callback runs after this function has returned, so it holds the body by handle. Closing
  // comes before `accept`, so that a dialog which `accept` opens isn't closed with the rest. The
  // body is still read then and has to outlast AllClose.
  Show({title,
        {{0, "閉じる", ButtonType::Negative}, {1, caption}},
        [body = engine::Handle<Body>(body), accept](int32_t id) {
          if (id != 1) return;
          DialogManager::Instance()->AllClose();
          accept(*body);
        }},
       body);
}

}

void MenuDialogContent::OpenDialog(ButtonType closing) {
  Show({"メニュー", {{0, "閉じる", closing}}}, *this);
}

void MenuDialogContent::ToUserProfile() {
  // The overlay has this menu too.
  bool isSeen = !FrameHooks::Get().Communication.IsOpen();
  // Nothing to do when the profile is the current scene and in plain view. With the overlay open
  // the move goes ahead even from there, since the overlay covers the scene.
  if (isSeen && base::SameLetters(engine::Scenes::Current(), "UserProfile")) return;
  DialogManager::Instance()->OnCloseCurrentDialog();
  ToSceneController::GoTo("UserProfile");
}

void MenuDialogContent::CallHonorSetting() {
  // Without an action to fetch the honors the entry does nothing.
  if (openHonor) Start(ChooseHonor());
}

engine::Routine<> MenuDialogContent::ChooseHonor() {
  // When the fetch fails, no dialog opens.
  if (auto infos = co_await openHonor()) OpenHonorSetting(*infos);
}

void MenuDialogContent::OpenHonorSetting(const Honors& infos) {
  auto& body = Instantiate<HonorDialogContent>("honors/Choice");
  body.Initialize();
  body.CreateHonor(infos);
  auto choose = Bound(*this, [this, body = engine::Handle<HonorDialogContent>(body)](int32_t id) {
    // Pressing the button with no honor selected saves nothing.
    if (id == 1 && body->GetHonorInfo()) Start(WearHonor(body->GetHonorInfo()->id));
  });
  Show({"称号", {{0, "閉じる", ButtonType::Negative}, {1, "変更する"}}, choose}, body);
}

engine::Routine<> MenuDialogContent::WearHonor(int64_t honorId) {
  // The confirmation, and with it the next round of the choice, comes only after a successful
  // save.
  if (onKeepAction && co_await onKeepAction(honorId)) HonorSetCheck();
}

void MenuDialogContent::HonorSetCheck() {
  // Goes through CallHonorSetting and not straight to the dialog, so the honors are fetched anew
  // for the next choice.
  DialogManager::Instance()->OpenMessage("", "称号を設定しました", [this](Dialog&) { CallHonorSetting(); });
}

void MenuDialogContent::ToTakeoverCode() {
  auto& body = Instantiate<TakeoverIssuanceDialogContent>("account/Takeover");
  body.Initialize();
  // `keep` is a copy of the action: Ask closes all dialogs before it runs, so it mustn't depend on
  // this menu still being there.
  Ask<TakeoverIssuanceDialogContent>("引継ぎコード設定", "設定する", body,
                                     [keep = onKeepPassword](auto& body) { keep(body.Password()); });
}

void MenuDialogContent::ToTermsOfService() {
  Show("利用規約", SimpleScrollTextDialogContent::Create(ExplanationOfTerms::TeamOfService));
}

void MenuDialogContent::ToSoundSettings() {
  auto& body = SoundSettingContent::Create();
  body.SetUp();
  // Not done with Ask, because the order is the reverse: the settings are applied while the dialog
  // is still open, and then everything closes.
  Show({"サウンド設定",
        {{0, "キャンセル", ButtonType::Negative}, {1, "設定する"}},
        [body = engine::Handle<SoundSettingContent>(body)](int32_t id) {
          if (id != 1) return;
          body->Apply();
          DialogManager::Instance()->AllClose();
        }},
       body);
}

void MenuDialogContent::ToInquiry() {
  Show("お問い合わせ", Instantiate<InquiryDialogContent>("account/Inquiry"));
}

void MenuDialogContent::ToRelatedSites() {
  Show("関連サイト", Instantiate<RelatedSitesDialogContent>("account/RelatedSites"));
}

void MenuDialogContent::ToBillingStoneCheck() {
  auto& body = Instantiate<BillingStoneCheckDialogContent>("menu/Stones");
  // The balances come from the account state already held, without a request, so headerInfo and
  // its GemInfo must be filled before this entry is used.
  auto& gems = Account::headerInfo->GemInfo;
  body.SetUp(gems->BalanceFreePoint, gems->BalancePaidPoint);
  Show("煌貨内訳", body);
}

void MenuDialogContent::ToHelp() {
  auto& body = Instantiate<HelpListDialog>("account/Help");
  body.SetUp(MasterDataCollection::GetHelpInfo());
  Show("ヘルプ", body);
}

void MenuDialogContent::ToAccountDelete() {
  // The action is copied for the same reason as in ToTakeoverCode. It gets the text just as typed,
  // so checking it is up to whoever supplies the action, as AccountTasks does.
  Ask<AccountDeleteDialog>("アカウント削除", "パスワード発行",
                           Instantiate<AccountDeleteDialog>("account/Delete"),
                           [issue = accountDeletePasswordIssue](auto& body) { issue(body.InputText()); });
}

}
