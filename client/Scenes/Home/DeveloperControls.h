#pragma once

// Home's controls for developers: the choice of the battle's operation, and short cuts to the battle, a room,
// a story and the quests. They lie on the page `oldHomePage`, which replaces the usual one; the button that
// brings it up is shown only when the program was started with --debug.

#include "engine/Controls/Dropdown.h"
#include "engine/Controls/InputField.h"

namespace Vorn {

class OperationButton : public engine::Component {
public:
  engine::Handle<engine::Label> label;
  FIELDS(label)

  void Setup(const base::Text& text, std::function<void()> action);
  void OnClick();
  OPERATIONS(OnClick)

private:
  std::function<void()> action_;
};

class DeveloperControls : public engine::Component {
public:
  engine::Handle<engine::Object> oldHomePage, newHomePage, openButton;
  // Hidden; the buttons are copies of it under the same parent.
  engine::Handle<OperationButton> operationButton;
  engine::Handle<engine::Label> operationText;
  engine::Handle<engine::Dropdown> operationDropdown;
  engine::Handle<engine::InputField> roomNameInput, advNameInput;
  FIELDS(oldHomePage, newHomePage, openButton, operationButton, operationText, operationDropdown,
         roomNameInput, advNameInput)

  // Chooses the first operation, for a battle that no raid names one for, and makes a button for each.
  void SetupButton();
  // True shows the developers' page, false the players'.
  void ToChangePrefab(bool isActive);
  void CreateOperationDropdownList();
  void OnDebugRoomButton();
  void ToBattle();
  void ToQuest();
  void ToRoomList() { Start(ToRoom()); }
  void ToAdv();
  OPERATIONS(ToChangePrefab, OnDebugRoomButton, ToBattle, ToQuest, ToRoomList, ToAdv)

  void OnStarted() override;
  void OnFrame() override;

private:
  void SetupButton(int64_t id);
  engine::Routine<> ToDebugRoom(std::function<void()> callback);
  engine::Routine<> ToRoom();
  engine::Routine<> LoadQuests();
};

}
