/*
 * Runs the title's menu, where each entry leads through a chain of dialogs whose button handlers
 * start the next step. The chains that delete or replace something act only after a button with id
 * 1 has been pressed. Handlers run after the method that made them has returned, so they hold
 * copies of what they need and a pointer to this menu, which has to outlive the dialogs. When the
 * account on the device has changed, title->OnAccountChanged tells the scene.
 */
#include "client/Scenes/Title/TitleMenu.h"

#include "base/Log.h"
#include "client/Api/Start/StartSceneApi.h"
#include "client/Common/Account/InquiryDialogContent.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/DownloadResourceCacheController.h"
#include "client/Scenes/Title/DataTransferDialogContent.h"
#include "client/Scenes/Title/LegalText.h"
#include "client/Scenes/Title/TitleMenuDialogContent.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Legal/ExplanationOfTerms.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

namespace {

constexpr const char* Transfer = "データ引継ぎ";
// The handlers here compare the id with 1: Yes goes on, while Close and No carry 0 and so change
// nothing.
const TextDialogButtonSetting Close{0, "閉じる", ButtonType::Negative}, No{0, "いいえ", ButtonType::Negative},
    Yes{1, "はい"};

DialogManager& Dialogs() { return *DialogManager::Instance(); }

}

void TitleMenu::OnSelectMenu() {
  auto& body = Instantiate<TitleMenuDialogContent>("title/Menu");
  body.CacheClearCallback = [this] { OpenCacheClearDialog(); };
  body.TakeoverCodeCallback = [this] { OpenDataTransfer(); };
  body.DeleteAccountCallback = [this] { ConfirmDeletion(); };
  body.RightNotationCallback = [this] { ToRightNotation(); };
  body.InquiryCallback = [this] { ToInquiry(); };
  Dialogs().OpenDialog(SimpleDialogSetting("メニュー", {Close}), body);
}

void TitleMenu::OpenCacheClearDialog() {
  auto& text = SimpleTextDialogContent::Create(
      "保存されたゲームデータを削除します。\n"
      "キャッシュクリア後は再度データをダウンロードするため、通信状況によりダウンロードに時間がかかる場合があ"
      "ります。\n"
      "<size=32>※キャッシュクリアを行っても、プレイ中のゲームデータは削除されません。</size>\n"
      "\n"
      "キャッシュクリアを行いますか？\n");
  // Too many lines to be read centred.
  text.contentText->align = engine::TextAnchor::MiddleLeft;
  text.SetTextSize(36);
  // Captures nothing, since ClearCache is static.
  auto choose = [](int32_t id) {
    if (id == 1) ClearCache();
  };
  Dialogs().OpenDialog(SimpleDialogSetting("キャッシュクリア", {Yes, No}, choose), text);
}

// Both deletions are tried even when the first reports false. A false result and an exception end
// in the same message, and only a full success reaches CompleteCacheClearDialog.
void TitleMenu::ClearCache() {
  bool isCleared = false;
  try {
    isCleared = DownloadResourceCacheController::ClearCacheAll();
    MasterDatumDownloader::DeleteDownloadDatum();
  } catch (const std::exception&) {
    base::Log::CurrentException("clearing the cache");
    // ClearCacheAll may already have set this to true when DeleteDownloadDatum throws.
    isCleared = false;
  }
  if (!isCleared) return Dialogs().OpenMessage("キャッシュクリア", "削除できないデータがありました。");
  CompleteCacheClearDialog();
}

void TitleMenu::CompleteCacheClearDialog() {
  Dialogs().OpenMessage("キャッシュクリア完了", "キャッシュクリアが完了しました。");
}

// The first call comes with empty texts. CheckDialog calls again with what was typed, so a slip in
// one field doesn't cost the other.
void TitleMenu::OpenDataTransfer(const base::Text& typedId, const base::Text& typedPassword) {
  engine::Handle<DataTransferDialogContent> body(
      Instantiate<DataTransferDialogContent>("title/DataTransfer"));
  body->SetUp();
  body->codeInputField->SetText(typedId);
  body->passwordInputField->SetText(typedPassword);
  // The handler keeps its own handle to the body, because it reads the fields only when a button
  // is pressed.
  auto choose = [this, body](int32_t id) {
    if (id != 1) return;
    if (body->Code() != 0 && !body->Password().IsNull()) {
      CheckDataTransfer(body->Code(), body->Password());
    } else {
      // Passes the raw texts on, not Code(), which may be 0 here and would lose what was typed.
      CheckDialog(body->codeInputField->GetText(), body->passwordInputField->GetText());
    }
  };
  Dialogs().OpenDialog(SimpleDialogSetting(Transfer, {Close, {1, "引継ぐ"}}, choose), body);
}

void TitleMenu::CheckDialog(const base::Text& typedId, const base::Text& typedPassword) {
  // Copies both texts, as the references may no longer be valid when the button is pressed. The id
  // is ignored: the only button has 0 and leads back to the form.
  auto goOn = [=, this](int32_t) { OpenDataTransfer(typedId, typedPassword); };
  Dialogs().OpenDialog(SimpleDialogSetting(Transfer, {{0, "OK"}}, goOn),
                       SimpleTextDialogContent::Create("ID、またはパスワードを入力してください"));
}

// Asks once more before the transfer. With account 5 on the device, code 7 brings the warning
// about the replacement; code 5, or a device without an account, brings the plain question.
void TitleMenu::CheckDataTransfer(uint64_t code, base::Text password) {
  auto choose = [this, code, password](int32_t id) {
    if (id == 1) Start(StartDataTransfer(code, password));
  };
  // The account comes in place of the one that this device plays with.
  bool isReplaced = Account::IsCreated() && Account::Code() != code;
  std::string loss = isReplaced ? "いまのアカウントと入れ替わります。\n"
                                  "その引継ぎ用パスワードがなければ、\n"
                                  "元に戻すことはできません。\n\n"
                                : "";
  Dialogs().OpenDialog(SimpleDialogSetting(Transfer, {Yes, No}, choose),
                       SimpleTextDialogContent::Create(loss + "本当に引継ぎを行いますか？"));
}

// Takes the password by value, so that it lives in the coroutine across the waits. If
// CheckDestination yields false, nothing has been changed yet.
engine::Routine<> TitleMenu::StartDataTransfer(uint64_t code, base::Text password) {
  if (!co_await title->CheckDestination()) co_return;
  // A login that began meanwhile would be the old account's.
  Loading busy;
  // A copy, taken before the request, so that the comparison at the end still has the old value.
  auto before = Account::Guid();
  if (co_await StartSceneApi::StartDataTransfer(code, password)) DataTransferFinish();
  // Also when the server has handed the account over and only its file couldn't be written.
  if (Account::Guid() != before) title->OnAccountChanged();
}

void TitleMenu::DataTransferFinish() { Dialogs().OpenMessage(Transfer, "引継ぎが完了しました"); }

void TitleMenu::ConfirmDeletion() {
  Dialogs().OpenConfirmation(
      *this, "アカウント削除",
      "この端末からアカウントを削除します。\n"
      "引継ぎ用パスワードがなければ、\n"
      "元に戻すことはできません。\n\n"
      "アカウントを削除しますか？",
      [this] { DeleteGuid(); }, "削除する");
}

// The account goes first: if that throws, the save data stays untouched and the scene isn't told
// of a change.
void TitleMenu::DeleteGuid() {
  try {
    Account::Remove();
  } catch (const std::exception&) {
    base::Log::CurrentException("removing the account");
    return Dialogs().OpenMessage("アカウント削除", "アカウントを削除できませんでした。");
  }
  SaveDataUtility::RemoveAll();
  // Loads after the removal, so that the volume applied next is read from the renewed settings and
  // not from those of the removed account.
  SaveDataUtility::Load();
  // What plays is still as loud as before.
  SoundManager::Instance().ApplyBgmVolume(SaveDataUtility::SystemSetting.BGMVolume);
  title->OnAccountChanged();
  Dialogs().OpenMessage("アカウント削除", "アカウントを削除しました。");
}

void TitleMenu::ToRightNotation() { OpenLegalText("権利表記", ExplanationOfTerms::RightNotation); }

void TitleMenu::ToInquiry() {
  Dialogs().OpenDialog(SimpleDialogSetting("お問い合わせ", {{0, "閉じる"}}),
                       Instantiate<InquiryDialogContent>("account/Inquiry"));
}

}
