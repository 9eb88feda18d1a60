/*
 * Sorts the player's items and skins into tabs and fills the cells in view with pooled icons.
 * SetUp stores the entries by id and selects a tab; SetIcon then lists that tab's ids in shownIds_
 * and has the list controller build a placeholder for each. As placeholders enter the view,
 * BecameVisibleEvent turns the cell's index back into an id and from that into the entry. Later
 * updates change the maps first and rebuild through SetIcon.
 */
#include "client/Common/ItemBox/ItemBoxContent.h"

#include <algorithm>

#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Common/Icons/SkinIcon.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {
constexpr const char* SkinTab = "Skin";
}

void ItemBoxContent::BecameVisibleEvent(ListItemCornerstone* cornerstone, int32_t index) {
  if (!cornerstone) return;
  // A pooled icon comes back hidden, hence the SetActive below; a new one is made when the pool
  // has none to give.
  auto* icon = gameObjectPool->GetObject<MultiIcon>();
  if (!icon) icon = &Instantiate<MultiIcon>(iconObj);
  icon->Owner().SetActive(true);
  // The index counts cells of the current tab, so shownIds_ and selectCategory_ must always change
  // together.
  int64_t id = shownIds_.at(size_t(index));
  if (selectCategory_ == SkinTab) {
    auto& entry = skinDic_.at(id);
    icon->SetDatum("Skin", id, nullptr, entry.action);
    icon->SetQuantity(entry.info->Quantity);
  } else {
    auto& entry = itemDic_.at(id);
    icon->SetDatum("Item", id, entry.action, nullptr);
    icon->SetQuantity(entry.info->Quantity);
  }
  // Plays find a cell by this name.
  icon->Owner().SetName("Cell" + std::to_string(id));
  cornerstone->AddItem(icon);
}

void ItemBoxContent::BecameInvisibleEvent(ListItemCornerstone* cornerstone, int32_t) {
  // The pool takes no null, so a placeholder whose icon has been moved away is simply passed over.
  if (cornerstone) gameObjectPool->AddObject(cornerstone->GetItem<MultiIcon>());
}

void ItemBoxContent::OnSelectToggle(const std::string& toggleCategory) {
  selectCategory_ = toggleCategory;
  SetIcon(toggleCategory);
  // Called here and not in SetIcon, so rebuilding after a quantity change doesn't reset the scroll
  // position.
  scrollRect->SetHeight(1);
}

void ItemBoxContent::SetUp(const VORN::List<Item>& itemInfos, const VORN::List<Skin>& skinInfos,
                           ItemCallback itemCallback, SkinCallback skinCallback) {
  // Emptied first, so that stacks absent from the new lists don't linger. The selected tab is
  // kept.
  itemDic_.clear();
  skinDic_.clear();
  for (auto& skin : skinInfos) UpdateSkinInfo(skin, skinCallback);
  for (auto& item : itemInfos) UpdateItemInfo(item, itemCallback);
  SetupToggles();
  mainToggls.front()->SetSilently(true);
  SelectTab(selectCategory_.empty() ? SkinTab : selectCategory_);
}

void ItemBoxContent::SetupToggles() {
  // The two group toggles share a parent, so hiding the first one's parent hides both.
  mainToggls.front()->Owner().Parent()->SetActive(!IsGift);
  auto whenChosen = [this](engine::Toggle& toggle, std::function<void()> action) {
    toggle.changed.AddOnce(this, Life(), [action](bool isOn) {
      // Reacts to switching on alone; the toggle that goes off would otherwise rebuild the grid a
      // second time.
      if (isOn) action();
    });
  };
  whenChosen(*mainToggls.at(0), [this] { OnValueChangedDressUpToggle(); });
  whenChosen(*mainToggls.at(1), [this] { OnValueChangedEnhancementToggle(); });
  for (auto& tab : subToggls) whenChosen(*tab, [this, name = tab->Owner().Name()] { OnSelectToggle(name); });
}

void ItemBoxContent::SelectTab(const std::string& category) {
  // The category has to be the name of one of the tabs, as the search result is dereferenced at
  // once.
  auto chosen = *std::ranges::find(subToggls, category, [](auto& tab) { return tab->Owner().Name(); });
  for (auto& tab : subToggls) {
    auto* row = tab->Owner().Parent();
    // Outside gift mode, only the row that holds the chosen tab stays visible.
    row->SetActive(IsGift || row == chosen->Owner().Parent());
  }
  // Set silently because OnSelectToggle is called directly below; a change event would build the
  // grid twice.
  chosen->SetSilently(true);
  OnSelectToggle(category);
}

void ItemBoxContent::SetIcon(const std::string& category) {
  // Must be complete before Setup, since cells that come into view look up their ids here.
  shownIds_.clear();
  if (category == SkinTab) {
    for (auto& [id, entry] : skinDic_) shownIds_.push_back(id);
  } else {
    for (auto& [id, entry] : itemDic_) {
      if (entry.category == category) shownIds_.push_back(id);
    }
  }
  noneText->SetActive(shownIds_.empty());
  listItemContorller->Setup(int32_t(shownIds_.size()), *this);
  gameObjectPool->Clear();
}

void ItemBoxContent::UpdateItemInfo(const Item& info, ItemCallback itemCallback) {
  // Leaves an entry that exists already untouched; UpdateQuantity is what removes a used-up stack.
  if (!info || info->Quantity < 1) return;
  if (auto* row = MasterDataCollection::FindItem(info->ItemId))
    itemDic_[info->ItemId] = {GetToggleCategory(row->subCategory), info, std::move(itemCallback)};
}

void ItemBoxContent::UpdateSkinInfo(const Skin& info, SkinCallback skinCallback) {
  // Skins are neither checked for their quantity nor looked up in the tables.
  if (info) skinDic_[info->SkinId] = {SkinTab, info, std::move(skinCallback)};
}

void ItemBoxContent::UpdateQuantity(const VORN::List<Item>& updateItemInfo) {
  for (auto& info : updateItemInfo) {
    // A null record is treated like an unknown id and skipped.
    auto entry = info ? itemDic_.find(info->ItemId) : itemDic_.end();
    if (entry == itemDic_.end()) continue;
    entry->second.info = info;
    if (info->Quantity < 1) itemDic_.erase(entry);
  }
  SetIcon(selectCategory_);
}

void ItemBoxContent::GetTreasureItem(const VORN::RewardInfo& rewardInfo, ItemCallback itemCallback) {
  UpdateItemInfo(Holdings::FindItem(rewardInfo.ContentId), std::move(itemCallback));
  auto entry = itemDic_.find(rewardInfo.ContentId);
  // The entry can be missing if the record was empty, used up or unknown to the tables. An entry
  // on another tab needs no rebuild, as SetIcon will read it when that tab is chosen.
  if (entry != itemDic_.end() && entry->second.category == selectCategory_) SetIcon(selectCategory_);
}

void ItemBoxContent::GetTreasureSkin(const VORN::RewardInfo& rewardInfo, SkinCallback skinCallback) {
  UpdateSkinInfo(ItemBoxApi::CachedSkin(rewardInfo.ContentId), std::move(skinCallback));
  if (selectCategory_ == SkinTab) SetIcon(selectCategory_);
}

// Matches whole names with their case: "stamp" keeps its own tab, "chest" goes to "Other", and
// "Chest" would give "None". Entries under "None" stay in itemDic_ but appear on no tab.
std::string ItemBoxContent::GetToggleCategory(std::string_view subCategory) {
  constexpr std::string_view own[] = {"Skin",        "playericon",     "iconframe",  "circleicon", "stamp",
                                      "Enhancement", "Evolutionskill", "AwakenItem", "Event"};
  constexpr std::string_view other[] = {"ticket", "flagment", "release key", "chest", "stamina"};
  if (std::ranges::count(own, subCategory)) return std::string(subCategory);
  return std::ranges::count(other, subCategory) ? "Other" : "None";
}

}
