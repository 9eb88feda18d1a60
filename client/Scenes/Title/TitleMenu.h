#pragma once

// The title's menu and the dialogs behind its five entries: clearing the downloaded files, taking over an
// account from another device, removing this device's account, the licences, and the support inquiry.

#include "client/Scenes/Title/StartSceneController.h"

namespace Vorn {

class TitleMenu : public engine::Component {
public:
  engine::Handle<StartSceneController> title;
  // The control that opens the menu.
  engine::Handle<engine::Object> menuItem;
  FIELDS(title, menuItem)

  void OnSelectMenu();
  void OnCloseMenu() { menuItem->SetActive(false); }
  OPERATIONS(OnSelectMenu, OnCloseMenu)

private:
  void OpenCacheClearDialog();
  static void ClearCache();
  static void CompleteCacheClearDialog();
  void OpenDataTransfer(const base::Text& typedId = "", const base::Text& typedPassword = "");
  // Then comes the form again, with what has been typed.
  void CheckDialog(const base::Text& typedId, const base::Text& typedPassword);
  void CheckDataTransfer(uint64_t code, base::Text password);
  engine::Routine<> StartDataTransfer(uint64_t code, base::Text password);
  static void DataTransferFinish();
  void ConfirmDeletion();
  void DeleteGuid();
  void ToRightNotation();
  void ToInquiry();
};

}
