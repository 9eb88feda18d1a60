#pragma once

// The grid of what the player owns, with a tab for each category (boxes/Grid). Only the cells in view hold an
// icon. Its pictures lie in Bundles::ItemIcon, SkinIcon and CardIcon.
//
//   grid->IsGift = true;
//   grid->SetUp(items, skins, [this](const ItemRow* item) { … }, [this](const SkinRow* skin) { … });

#include <map>

#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Lists/GameObjectPool.h"
#include "client/Common/Lists/ListItemController.h"
#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/RewardInfo.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

class ItemBoxContent : public engine::Component, public IListItemEventReceiver {
public:
  using Item = VORN::Ref<VORN::UserItemInfo>;
  using Skin = VORN::Ref<VORN::UserSkinInfo>;
  using Toggles = std::vector<engine::Handle<engine::Toggle>>;

  // The two groups, "Skin" first and "Enhancement" second; and the tabs, each named as its category. The tabs
  // of a group share a parent.
  Toggles mainToggls, subToggls;
  // The template of a cell's MultiIcon.
  std::string iconObj;
  engine::Handle<engine::ScrollView> scrollRect;
  engine::Handle<engine::Object> noneText;
  engine::Handle<ListItemController> listItemContorller;
  engine::Handle<GameObjectPool> gameObjectPool;
  // Shows the tabs of both groups at once, and no group.
  bool IsGift = false;
  FIELDS(mainToggls, subToggls, iconObj, scrollRect, noneText, listItemContorller, gameObjectPool, IsGift)

  void BecameVisibleEvent(ListItemCornerstone* cornerstone, int32_t index) override;
  void BecameInvisibleEvent(ListItemCornerstone* cornerstone, int32_t index) override;
  void OnSelectToggle(const std::string& toggleCategory);
  void OnValueChangedDressUpToggle() { SelectTab("Skin"); }
  void OnValueChangedEnhancementToggle() { SelectTab("Enhancement"); }

  // Opens on the skins; set up again, it stays on the chosen tab. Stacks that are used up, or unknown to the
  // tables, are left out.
  void SetUp(const VORN::List<Item>& itemInfos, const VORN::List<Skin>& skinInfos, ItemCallback itemCallback,
             SkinCallback skinCallback);
  // Add or replace an entry without rebuilding the grid.
  void UpdateItemInfo(const Item& info, ItemCallback itemCallback);
  void UpdateSkinInfo(const Skin& info, SkinCallback skinCallback);
  // Shows the new quantities of entries that exist; a stack of none leaves.
  void UpdateQuantity(const VORN::List<Item>& updateItemInfo);
  // A chest has given this; its record is in the cache already.
  void GetTreasureItem(const VORN::RewardInfo& rewardInfo, ItemCallback itemCallback);
  void GetTreasureSkin(const VORN::RewardInfo& rewardInfo, SkinCallback skinCallback);

  // "None" for a sub-category that no tab shows.
  static std::string GetToggleCategory(std::string_view subCategory);

private:
  template <class Info, class Action> struct IconInfo {
    std::string category;
    Info info;
    Action action;
  };

  void SetupToggles();
  void SelectTab(const std::string& category);
  // Rebuilds the grid.
  void SetIcon(const std::string& category);

  std::string selectCategory_;
  // By the ids in the tables, which is the grid's order.
  std::map<int64_t, IconInfo<Item, ItemCallback>> itemDic_;
  std::map<int64_t, IconInfo<Skin, SkinCallback>> skinDic_;
  // The ids of the selected tab, by cell.
  std::vector<int64_t> shownIds_;
};

}
