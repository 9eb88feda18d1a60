#pragma once

#include "client/Api/People/DMGiftApi.h"
#include "client/Api/People/PeopleBridgeData.h"
#include "client/Common/Icons/ItemIcon.h"
#include "client/Common/Overlay/CirclePrefabBase.h"

namespace Vorn {

class DialogContent;
class ItemBoxContent;

// Picks an item or a skin of which the player has at least two, and sends one to the partner. Its bridge data
// is a DMChatBridgeDatum.
class DMGift : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  static constexpr int32_t GiftNum = 1;

  engine::Handle<ItemBoxContent> itemBoxContent;
  FIELDS(itemBoxContent)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  void OnStarted() override;
  void OnClickItem(const ItemRow* row);
  void OnClickSkin(const SkinRow* row);

private:
  using Send = std::function<engine::Routine<>(DMGiftApi::Done)>;

  void Confirm(DialogContent& body, Send send);
  void OnSendGift();

  DMChatBridgeDatum targetUesrDatum_;
};

}
