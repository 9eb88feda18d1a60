#pragma once

// The choice of an honor: the one that the player wears, the one that is picked, and all that are owned. It
// only remembers the pick; whoever opened it asks for that when the player confirms.

#include "client/Common/Honors/Honor.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/UserInfo.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class HonorDialogContent : public DialogContent {
public:
  // The worn and the picked one, each with how it is earned.
  engine::Handle<Honor> settingHonor, selectHonor;
  engine::Handle<engine::Label> settingConditionText, selectConditionText;
  // Stands in the place of the picked one until there is one.
  engine::Handle<engine::Object> selectHint;
  // The hidden cell of which the list's cells are copies.
  engine::Handle<Honor> honorObj;
  engine::Handle<engine::Object> notHaveText;
  FIELDS(settingHonor, selectHonor, settingConditionText, selectConditionText, selectHint, honorObj,
         notHaveText)

  // Shows the honor that is worn.
  void Initialize();
  void CreateHonor(const VORN::List<VORN::Ref<VORN::UserHonorInfo>>& infos);

  // Null until one is picked.
  const Honor::Row* GetHonorInfo() const;

private:
  void SetSelectHonor(Honor& cell);

  engine::Handle<Honor> userSelectHonor_;
};

}
