#include "client/Common/Bars/AccountTasks.h"

#include <algorithm>

#include "base/ParseNumber.h"
#include "client/Api/Start/MenuApi.h"
#include "client/Common/Menu/MenuDialogContent.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

constexpr std::size_t ShortestPassword = 8, LongestPassword = 15;

engine::Routine<> FileDeletion() {
  Loading busy;
  if (!co_await MenuApi::SetAccountDeletePassword()) co_return;
  DialogManager::Instance()->OpenMessage("申請完了", "申請が完了しました。\nタイトル画面に戻ります。\n",
                                         [](Dialog&) { SceneManager::ToTitle(); });
}

}

void AccountTasks::OpenMenuDialog() {
  auto& menu = Instantiate<MenuDialogContent>("menu/Menu");
  menu.onKeepAction = [this](int64_t id) { return UpdateHonorInfp(id); };
  menu.onKeepPassword = [this](auto& password) { UpdatePassword(password); };
  menu.openHonor = [this] { return CallHonorInfo(); };
  menu.accountDeletePasswordIssue = [this](auto& id) { ActionAccountDeletePasswordIssue(id); };
  menu.OpenDialog(ButtonType::Negative);
}

void AccountTasks::UpdatePassword(const base::Text& password) {
  auto isAllowed = [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  };
  if (password.empty() || !std::ranges::all_of(password, isAllowed)) {
    return PasswordSetCheckDialog("不正な文字が使用されています。\n");
  }
  if (password.size() < ShortestPassword) return PasswordSetCheckDialog("文字数が短いです。\n");
  if (password.size() > LongestPassword) return PasswordSetCheckDialog("文字数が長すぎます。\n");
  Start(SetPassword(password));
}

engine::Routine<> AccountTasks::SetPassword(base::Text password) {
  Loading busy;
  if (co_await MenuApi::SetPassword(password)) PasswordSetCheckDialog("設定しました。");
}

void AccountTasks::PasswordSetCheckDialog(const base::Text& text) {
  Header::CheckDialog(text, [this] { OpenMenuDialog(); });
}

void AccountTasks::ActionAccountDeletePasswordIssue(const base::Text& userIdText) {
  RequestDeletion(*this, userIdText, [this] { OpenMenuDialog(); });
}

void AccountTasks::RequestDeletion(engine::Component& owner, const base::Text& userIdText,
                                   std::function<void()> reopenMenu) {
  constexpr const char* again = "\nもう一度入力してください。\n";
  bool isNumber =
      !userIdText.empty() && std::ranges::all_of(userIdText, [](char c) { return c >= '0' && c <= '9'; });
  if (!isNumber)
    return Header::CheckDialog(std::string("不正な文字が使用されています。") + again, reopenMenu);
  if (base::ParseNumber<uint64_t>(userIdText) != Account::Code())
    return Header::CheckDialog(std::string("ユーザーIDが間違っています。") + again, reopenMenu);
  owner.Start(FileDeletion());
}

}
