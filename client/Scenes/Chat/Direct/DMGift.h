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
  // Lists what the player owns now.
  void OnFrame() override;
  void OnClickItem(const ItemRow* row);
  void OnClickSkin(const SkinRow* row);

private:
  engine::Routine<> Load() override { co_return; }
  void Confirm(DialogContent& body, std::function<DMGiftApi::Gift()> send);
  engine::Routine<> Send(DMGiftApi::Gift gift);
  void OnSendGift();

  DMChatBridgeDatum targetUesrDatum_;
  std::optional<uint64_t> shownRevision_;
};

}
