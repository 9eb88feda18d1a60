#pragma once

// The scene "ItemBox". A tap on an entry of its grid opens that entry's detail, recovers a circle's stamina
// with it, or opens chests.

#include "client/Common/ItemBox/ItemBoxContent.h"
#include "client/Frame/LoadedBridgeDatum.h"
#include "client/Scenes/Boxes/BoxSceneBase.h"
#include "core/Shared/Services/CircleService.h"

namespace Vorn {

class Header;
class ItemBoxCheckContent;

struct ItemBoxBridgeDatum : LoadedBridgeDatum<ItemBoxBridgeDatum> {
  VORN::Ref<VORN::ItemBoxInfo> ItemBoxInfo = VORN::ItemBoxInfo{};
};

class ItemBoxController : public engine::Component {
public:
  using Rewards = VORN::List<VORN::Ref<VORN::RewardInfo>>;

  engine::Handle<ItemBoxContent> itemBoxContent;
  engine::Handle<Header> header;
  // Gets the panel of a single reward.
  engine::Handle<engine::Object> parentContent;
  // Templates of dialog bodies.
  std::string itemCheckDialog, upperLimitUpDialog, openBoxesDialog, treasureChestDialog, getItemDialog;
  FIELDS(itemBoxContent, header, parentContent, itemCheckDialog, upperLimitUpDialog, openBoxesDialog,
         treasureChestDialog, getItemDialog)

  void LimitUpEvent();
  OPERATIONS(LimitUpEvent)

  // Fills the grid, which shows every later change of UserData by itself.
  void SetItemInfo(const VORN::ItemBoxInfo& info);
  void OnFrame() override;
  void CheckItemType(const ItemRow* item);
  void SkinCheck(const SkinRow* skin);

private:
  void ItemCheck(const ItemRow& item);
  // Keeps the item, and returns a body of that template which shows it.
  ItemBoxCheckContent& Select(const ItemRow& item, const std::string& bodyTemplate);

  void UseStaminaItemCheck(const ItemRow& item);
  void OpenSelectCircle(const VORN::List<VORN::Ref<VORN::CircleInfo>>& infos);
  void OpenUseStaminaCheck(const VORN::Ref<VORN::CircleInfo>& circle);
  engine::Routine<> StaminaHeal(int64_t id, VORN::List<VORN::Ref<VORN::StaminaResourceInfo>> list);

  void OpenTreasureChest(const ItemRow& item);
  engine::Routine<> CallOpenTreasureChest(VORN::Ref<VORN::UserItemInfo> itemInfo, int64_t quantity);
  void GetItemCheck(const Rewards& infos);

  ItemCallback ItemTap() { return std::bind_front(&ItemBoxController::CheckItemType, this); }
  SkinCallback SkinTap() { return std::bind_front(&ItemBoxController::SkinCheck, this); }
  static void CheckDialog(const base::Text& text);

  // The item whose dialogs are open.
  const ItemRow* keepSelectItem_ = nullptr;
  VORN::Ref<VORN::UserItemInfo> keepUserItemInfo_;
  // Of the UserData that the grid shows.
  uint64_t shownRevision_ = 0;
};

class ItemBoxSceneController : public BoxSceneBase {
public:
  ItemBoxSceneController() : BoxSceneBase({"voice30", "voice31", "voice32"}) {}

  engine::Handle<ItemBoxController> itemBoxController;
  FIELDS(itemBoxController)

  void OnStart() override;
  void ToHome();
  OPERATIONS(ToHome)
};

// For a button that leads to the item box.
class ItemBox : public engine::Component {
public:
  void ToItemBox();
  OPERATIONS(ToItemBox)
};

}
