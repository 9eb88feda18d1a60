#pragma once

// The scene "QuestSelect": the quests of the chosen group. A quest's detail leads on to skipping it, which
// clears it a chosen number of times at once.

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/QuestService.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class QuestSelectController : public engine::Component {
public:
  engine::Handle<engine::Object> scrollParent;
  FIELDS(scrollParent)

  void OnClickBack();
  OPERATIONS(OnClickBack)

  // Skips the quest `Quest::selectQuestID`. `layout` is the path of the template that tells of the success.
  void SkipRequest(int32_t clearCount, std::string layout);

  void OnStarted() override;

private:
  engine::Routine<> SkipQuest(int32_t clearCount, std::string layout);

  engine::Started<> skipping_;
};

class QuestSelect : public engine::Component {
public:
  engine::Handle<engine::Label> nameText, staminaText;
  FIELDS(nameText, staminaText)

  // `detail` is the path of the template that the detail button opens.
  void SetData(std::string detail, const VORN::UserQuestInfo& quest, QuestSelectController& controller);

  void OnClickDetail();
  void OnClickQuest();
  OPERATIONS(OnClickDetail, OnClickQuest)

private:
  std::string detail_;
  int64_t questId_ = 0;
  engine::Handle<QuestSelectController> controller_;
};

class QuestSelectDetail : public DialogContent {
public:
  void SetData(engine::Handle<QuestSelectController> controller) { controller_ = controller; }
  // Asks how often to skip.
  void OnClick();

private:
  engine::Handle<QuestSelectController> controller_;
};

class QuestSkipLayout : public DialogContent {
public:
  engine::Handle<engine::Label> nameText, staminaText, countText;
  FIELDS(nameText, staminaText, countText)

  // Opens the dialog with the template at `path`. Without a controller its confirmation sends nothing.
  static void OpenDialog(std::string_view path, engine::Handle<QuestSelectController> controller);

  void SetData(engine::Handle<QuestSelectController> controller);
  void OnClickLeft() { SetCount(std::max(clearCount - 1, 0)); }
  void OnClickRight() { SetCount(clearCount + 1); }
  void OnClickClearButton();
  OPERATIONS(OnClickLeft, OnClickRight)

private:
  void SetCount(int32_t count);

  int32_t clearCount = 0;
  // What the server charges for each clear of the selected quest. The sample stories all show 10.
  int64_t staminaPerClear_ = 10;
  engine::Handle<QuestSelectController> controller_;
};

// Shows the texts of its template, whatever the count.
class QuestSkipReward : public DialogContent {
public:
  void SetData([[maybe_unused]] int32_t count) {}
};

}
