#pragma once

// The scene "QuestGroup": one row for each group in which the player has a quest.

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class QuestGroupDetail : public DialogContent {
public:
  engine::Handle<engine::Label> nameText, detailText;
  FIELDS(nameText, detailText)

  void SetData(const base::Text& name, const base::Text& detail);
};

class QuestGroup : public engine::Component {
public:
  engine::Handle<engine::Label> nameText, daysText;
  FIELDS(nameText, daysText)

  // `detail` is the path of the template that the detail button opens.
  void SetData(std::string detail, int64_t id);

  void OnClickDetail();
  void OnClickQuest();
  OPERATIONS(OnClickDetail, OnClickQuest)

private:
  std::string detail_;
  int64_t id_ = 0;
};

class QuestGroupController : public engine::Component {
public:
  engine::Handle<engine::Object> scrollParent, emptyNotice;
  FIELDS(scrollParent, emptyNotice)

  void OnClickBack();
  OPERATIONS(OnClickBack)

  void OnStarted() override;
};

}
