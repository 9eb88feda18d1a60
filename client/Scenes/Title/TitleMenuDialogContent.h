/*
 * Passes each click in the title's menu on to the callback that the opener has set for it; an
 * entry without a callback runs nothing.
 */
#pragma once

#include <functional>

#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

// The title's menu. The first three entries close it before they act; the others open over it.
class TitleMenuDialogContent : public DialogContent {
public:
  std::function<void()> CacheClearCallback, TakeoverCodeCallback, DeleteAccountCallback,
      RightNotationCallback, InquiryCallback;
  engine::Handle<engine::Object> deleteAccountButton;
  FIELDS(deleteAccountButton)

  void OnClickCacheClear() { CloseThen(CacheClearCallback); }
  void OnClickTakeoverCode() { CloseThen(TakeoverCodeCallback); }
  void OnDeleteAccount() { CloseThen(DeleteAccountCallback); }
  void OnClickRightNotation() { Run(RightNotationCallback); }
  void OnClickInquiry() { Run(InquiryCallback); }
  OPERATIONS(OnClickCacheClear, OnClickTakeoverCode, OnDeleteAccount, OnClickRightNotation, OnClickInquiry)

private:
  static void Run(const std::function<void()>& callback) {
    if (callback) callback();
  }
  // Closing has to come first: the callback may open a dialog, and that one would then be the
  // current one to be closed. Without a callback the menu still closes.
  static void CloseThen(const std::function<void()>& callback) {
    DialogManager::Instance()->OnCloseCurrentDialog();
    Run(callback);
  }
};

}
