#include "client/Common/Rewards/AllGetDialogContent.h"

#include "base/Format.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

AllGetDialogContent& AllGetDialogContent::Create() {
  return Instantiate<AllGetDialogContent>("boxes/AllGet");
}

AllGetDialogContent& AllGetDialogContent::Open(const Rewards& infos, bool isSendPresent,
                                               const base::Text& itemDetail, std::function<void()> onClose) {
  auto& body = Create();
  body.Setup(infos, isSendPresent, itemDetail);
  auto closed = [onClose](Dialog&) {
    if (onClose) onClose();
  };
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("受取確認", {{0, "OK"}}, nullptr, closed), body);
  return body;
}

void AllGetDialogContent::Setup(const Rewards& infos, bool isSendPresent, const base::Text& itemDetail) {
  auto rewards = infos;
  std::erase(rewards, nullptr);
  checkText->SetText(isSendPresent
                         ? base::Format("{0}件をプレゼントボックスに送りました。", rewards.size())
                         : base::Format("{0}件の{1}を受け取りました。", rewards.size(), itemDetail));
  auto id = &VORN::RewardInfo::ContentId;
  ShowEntries<MultiIcon>(*icon->Owner().Parent(), rewards, id, [](MultiIcon& tile, auto& reward) {
    tile.SetDatum(base::EnumName(reward->ContentType), reward->ContentId);
    tile.SetQuantity(reward->ContentQuantity);
  });
}

}
