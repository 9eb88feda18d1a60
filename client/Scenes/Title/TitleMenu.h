#pragma once

// What the menu of the title does, by dialogs that follow one another: clears what was downloaded, takes an
// account over from another device, forgets the one of this device, shows whose work the game stands on, and
// leads to the support.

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
  void OpenDataTransfer();
  void CheckDialog();
  void CheckDataTransfer(uint64_t code, base::Text password);
  engine::Routine<> StartDataTransfer(uint64_t code, base::Text password);
  static void DataTransferFinish();
  void DeleteGuid();
  void ToRightNotation();
  void ToInquiry();
};

}
