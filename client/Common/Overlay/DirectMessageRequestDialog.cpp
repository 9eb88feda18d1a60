/*
 * Asks the player to refuse or accept another player's request for direct messages, and confirms a
 * refusal with a message of its own.
 */
#include "client/Common/Overlay/DirectMessageRequestDialog.h"

#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"

namespace Vorn {

void DirectMessageRequestDialog::Open(engine::Entity& owner, const base::Text& askerName,
                                      std::function<void()> refuse, std::function<void()> accept) {
  // The ids are those given to the buttons below: 1 refuses and 2 accepts. Cancel has 0, which
  // matches neither, so closing the dialog that way runs no action.
  auto answer = engine::Bound(owner, [refuse, accept](int32_t id) {
    if (id == 1) refuse();
    if (id == 2) accept();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(
          Title, {{0, "キャンセル", ButtonType::Negative}, {1, "拒否", ButtonType::Negative}, {2, "許可"}},
          answer),
      SimpleTextDialogContent::Create(engine::Literal(askerName) + "からのDMリクエストがあります。"));
}

void DirectMessageRequestDialog::ShowRefused(const base::Text& askerName) {
  DialogManager::Instance()->OpenMessage(Title,
                                         engine::Literal(askerName) + "からのDMリクエストを拒否しました。");
}

}
