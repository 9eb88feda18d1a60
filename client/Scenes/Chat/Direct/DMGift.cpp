#include "client/Scenes/Chat/Direct/DMGift.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Common/ItemBox/GiftItemDialogContent.h"
#include "client/Common/ItemBox/ItemBoxContent.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"

namespace Vorn {

void DMGift::ReceiveBridgeData(const base::Any& bridgeData) {
  if (auto* datum = bridgeData.As<DMChatBridgeDatum>()) targetUesrDatum_ = *datum;
}

void DMGift::OnFrame() {
  auto revision = UserData::Instance().Revision();
  if (std::exchange(shownRevision_, revision) == revision) return;
  UserData::List<VORN::UserItemInfo> items;
  UserData::List<VORN::UserSkinInfo> skins;
  for (auto& [id, item] : UserData::Instance().UserItems()) {
    auto* row = item->Quantity > GiftNum ? MasterDataCollection::FindItem(item->ItemId) : nullptr;
    if (row && row->isGift) items.push_back(item);
  }
  for (auto& [id, skin] : UserData::Instance().UserSkins()) {
    if (skin->Quantity > GiftNum) skins.push_back(skin);
  }
  itemBoxContent->IsGift = true;
  itemBoxContent->SetUp(items, skins, std::bind_front(&DMGift::OnClickItem, this),
                        std::bind_front(&DMGift::OnClickSkin, this));
  SetClickPlaySeEvent();
}

void DMGift::OnClickItem(const ItemRow* row) {
  auto item = Holdings::FindItem(row->id);
  if (!item) return;
  auto& body = GiftItemDialogContent::Create();
  body.SetUp(*row, item->Quantity, item->Quantity - GiftNum);
  Confirm(body, [to = targetUesrDatum_.roomId, item] {
    return DMGiftApi::SendItemGift(to, VORN::GiftContentType::Item, item, GiftNum);
  });
}

void DMGift::OnClickSkin(const SkinRow* row) {
  for (auto& [id, skin] : UserData::Instance().UserSkins()) {
    if (skin->SkinId != row->id) continue;
    auto& body = GiftItemDialogContent::Create();
    body.SetUp(*row, skin->Quantity, skin->Quantity - GiftNum);
    return Confirm(body, [to = targetUesrDatum_.roomId, skin = skin] {
      return DMGiftApi::SendSkinGift(to, VORN::GiftContentType::Skin, skin, GiftNum);
    });
  }
}

void DMGift::Confirm(DialogContent& body, std::function<DMGiftApi::Gift()> send) {
  auto onSelect = Reply([this, send](int32_t id) {
    if (id == 1) Start(Send(send()));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("ギフト", {{0, "いいえ", ButtonType::Negative}, {1, "はい"}}, onSelect), body);
}

engine::Routine<> DMGift::Send(DMGiftApi::Gift gift) {
  Loading busy;
  if (co_await std::move(gift)) OnSendGift();
}

void DMGift::OnSendGift() {
  DialogManager::Instance()->OpenMessage(
      "ギフト完了", engine::Literal(targetUesrDatum_.name) + "にギフトをしました。",
      [](Dialog&) { CommunicationSceneController::Instance()->BackScene(); });
}

}
