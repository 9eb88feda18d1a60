#pragma once

// The body of a dialog that reports several rewards: one sentence, and an icon for each.
//
//   AllGetDialogContent::Open(rewards, false, "プレゼント");

#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/RewardInfo.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class AllGetDialogContent : public DialogContent {
public:
  using Rewards = VORN::List<VORN::Ref<VORN::RewardInfo>>;

  static AllGetDialogContent& Create();
  // In the dialog "受取確認". `onClose` may be null.
  static AllGetDialogContent& Open(const Rewards& infos, bool isSendPresent, const base::Text& itemDetail,
                                   std::function<void()> onClose = nullptr);

  // The hidden icon of which the others are copies.
  engine::Handle<MultiIcon> icon;
  engine::Handle<engine::Label> checkText;
  // Stands over the dialog for what came out of treasure chests.
  engine::Handle<engine::Object> openedChest;
  FIELDS(icon, checkText, openedChest)

  // Either they went to the present box, or they were received; `itemDetail` then says as what.
  void Setup(const Rewards& infos, bool isSendPresent, const base::Text& itemDetail);
};

}
