/*
 * Opens the menu and supplies its two account actions. Each checks the typed text here first, and
 * text that fails brings up a message that leads back to the menu. Only what passes is sent to the
 * server. A stored password returns to the menu as well, while an accepted deletion request ends
 * at the title screen.
 */
#include "client/Common/Menu/AccountTasks.h"

#include <algorithm>
#include <charconv>

#include "client/Api/Start/MenuApi.h"
#include "client/Common/Menu/MenuDialogContent.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"

namespace Vorn {

void AccountTasks::OpenMenuDialog() {
  auto& body = Instantiate<MenuDialogContent>("menu/Menu");
  // Both actions capture this component, so it has to outlive the menu's use of them.
  body.onKeepPassword = [this](auto& password) { UpdatePassword(password); };
  body.accountDeletePasswordIssue = [this](auto& id) { ActionAccountDeletePasswordIssue(id); };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("メニュー", {{0, "閉じる", ButtonType::Negative}}), body);
}

void AccountTasks::CheckDialog(const base::Text& message) {
  DialogManager::Instance()->OpenMessage("情報", message, [this](Dialog&) { OpenMenuDialog(); });
}

void AccountTasks::WebApiFailed() { LoadingManager::CloseLoading(); }

void AccountTasks::UpdatePassword(const base::Text& password) {
  auto isAllowed = [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  };
  // Characters are checked before the length: once only ASCII letters and digits are left, size()
  // counts characters, so 8 and 15 pass while 7 and 16 don't.
  if (password.empty() || !std::ranges::all_of(password, isAllowed)) {
    return CheckDialog("不正な文字が使用されています。\n");
  }
  if (password.size() < 8) return CheckDialog("文字数が短いです。\n");
  if (password.size() > 15) return CheckDialog("文字数が長すぎます。\n");
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  auto kept = [this] {
    LoadingManager::CloseLoading();
    CheckDialog("設定しました。");
  };
  Start(MenuApi::SetPassword(password, kept, WebApiFailed));
}

void AccountTasks::ActionAccountDeletePasswordIssue(const base::Text& userIdText) {
  constexpr const char* again = "\nもう一度入力してください。\n";
  // from_chars stops at the first character that is no digit, so without this check "42x" would
  // count as 42.
  bool isNumber =
      !userIdText.empty() && std::ranges::all_of(userIdText, [](char c) { return c >= '0' && c <= '9'; });
  if (!isNumber) return CheckDialog(std::string("不正な文字が使用されています。") + again);
  uint64_t id = 0;
  auto end = userIdText.data() + userIdText.size();
  // A number too large for 64 bits sets an error and is refused as a wrong ID. Leading zeros don't
  // matter: "0042" is 42.
  bool isOwn = std::from_chars(userIdText.data(), end, id).ec == std::errc() && id == Account::Code();
  if (!isOwn) return CheckDialog(std::string("ユーザーIDが間違っています。") + again);
  auto asked = [](auto&) {
    DialogManager::Instance()->OpenMessage("申請完了", "申請が完了しました。\nタイトル画面に戻ります。\n",
                                           [](Dialog&) { SceneManager::ToTitle(); });
  };
  Start(MenuApi::SetAccountDeletePassword(asked, WebApiFailed));
}

}
