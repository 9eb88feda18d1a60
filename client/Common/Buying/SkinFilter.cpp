/*
 * Filters skin rows by a bit mask that toggles in a dialog edit in place. Setup keeps the
 * callback, collects the skin rows, builds the map from bit to category or character, and filters
 * at once. Each toggle owns one bit of filterItemList, and confirming the dialog runs Select and
 * hands the result to the callback. shownItemList_ remembers the mask behind the rows on show, so
 * that closing without confirming filters again only if needed.
 */
#include "client/Common/Buying/SkinFilter.h"

#include <set>

#include "client/Common/Buying/ShopPictures.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

// From Model to Weapon; their bits are their values.
constexpr int CategoryToggleCount = 6;
// Categories 7 and 8 exist in the table but have no toggle, so their skins appear only while no
// category is chosen.
constexpr int TableCategoryCount = 8;

// Characters beyond the mask's last bit are left out.
FilterButtonBase::Entries ListEntries() {
  FilterButtonBase::Entries entries;
  uint64_t key = 1;
  for (int i = 0; i < CategoryToggleCount; ++i, key <<= 1) entries[key] = SkinCategory(key);
  std::set<int64_t> seen;
  for (auto* card : MasterDataCollection::GetCharacterCardsUniqueList()) {
    // The first card of a character stands for it. Categories use bits 1 to 32 and characters
    // start at 64, which leaves room for 58; the next shift makes the key 0 and the rest are
    // skipped.
    if (!key || !seen.insert(card->characterId).second) continue;
    entries[key] = card;
    key <<= 1;
  }
  return entries;
}

}

void FilterButtonBase::Setup(std::function<void(const Rows&)> callback) {
  button->clicked.AddOnce(this, Life(), [this] { OnClickFilter(); });
  ShowState();
  filterCallback_ = std::move(callback);
}

void FilterButtonBase::SetButton(const ButtonSetting& setting) {
  button->Owner().Get<engine::Image>()->SetSprite(setting.buttonImage);
  buttonText->SetColour(setting.buttonTextColor);
  statusText->SetColour(setting.buttonTextColor);
  statusText->SetText(setting.buttonText);
}

void FilterButtonBase::Filter(const std::function<Rows()>& filterAction) {
  // Without entries the callback isn't called, so the list keeps the rows it has.
  if (filterItems.empty()) return;
  auto rows = filterAction ? filterAction() : Rows();
  shownItemList_ = filterItemList;
  ShowState();
  filterCallback_(rows);
}

void ShopSkinFilterButton::OnClickFilter() {
  auto& body = Instantiate<FilterDialogConetnt>(sortDialog);
  body.Initialize(*this);
  auto selected = Bound(*this, [this, before = filterItemList](int32_t id) {
    // Say the mask was 1 and the toggles made it 3. Closing restores 1, which equals
    // shownItemList_, and nothing happens; had new rows arrived meanwhile, they were filtered by
    // 3, and Filter runs again with 1.
    if (id != 1) filterItemList = before;
    // Rows that came meanwhile were filtered by what the toggles showed.
    if (id == 1 || filterItemList != shownItemList_) Filter();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("絞り込み", {{0, "閉じる", ButtonType::Negative}, {1, "決定"}}, selected), body);
}

void ShopSkinFilterButton::Setup(const Rows& shopData, std::function<void(const Rows&)> callback) {
  // Comes first because Filter below calls the callback. The mask isn't reset, so a choice carries
  // over to the next lineup.
  FilterButtonBase::Setup(std::move(callback));
  if (!SetShopData(shopData)) return;
  filterItems = ListEntries();
  Filter();
}

bool ShopSkinFilterButton::SetShopData(const Rows& shopData) {
  skinData_.clear();
  for (auto& row : shopData) {
    auto* item = row.Find(VORN::ShopRewardType::Skin);
    // Rows without a skin are dropped here, so they are missing from what the callback gets even
    // when nothing is chosen.
    if (!item) continue;
    auto& entry = skinData_.emplace_back(SkinRow{.row = row});
    auto* skin = MasterDataCollection::FindSkin(item->ContentId);
    // A skin unknown to the master data keeps category None and character 0, and so fits only
    // while nothing is chosen.
    if (!skin) continue;
    entry.characterId = skin->characterId;
    // Turns the table's number into a bit: 3 becomes 1 << 2, or 4. The range check keeps the shift
    // valid.
    if (skin->skinCategory >= 1 && skin->skinCategory <= TableCategoryCount)
      entry.category = SkinCategory(1 << (skin->skinCategory - 1));
  }
  Owner().SetActive(!skinData_.empty());
  return !skinData_.empty();
}

void ShopSkinFilterButton::Filter() {
  FilterButtonBase::Filter([this] { return Select(); });
}

// An empty group sets no limit. With mask 1 | 2 | 64, a row passes if its category is 1 or 2 and
// its character is the one at bit 64. The rows keep the order in which they were given.
FilterButtonBase::Rows ShopSkinFilterButton::Select() const {
  std::set<SkinCategory> categories;
  std::set<int64_t> characters;
  for (auto& [key, entry] : filterItems) {
    if (!(filterItemList & key)) continue;
    if (auto* category = std::get_if<SkinCategory>(&entry)) {
      categories.insert(*category);
    } else {
      characters.insert(std::get<Character>(entry)->characterId);
    }
  }
  Rows rows;
  for (auto& [category, characterId, row] : skinData_) {
    if ((categories.empty() || categories.contains(category)) &&
        (characters.empty() || characters.contains(characterId)))
      rows.push_back(row);
  }
  return rows;
}

void FilterToggle::OnClickToggle(bool isOn) {
  // The dialog holds only a handle, as the button may be gone before the toggles are.
  if (filterButton_.Lives()) {
    auto& mask = filterButton_->filterItemList;
    mask = isOn ? mask | filterIndex_ : mask & ~filterIndex_;
  }
  itemLabelOn->Owner().SetActive(isOn);
  itemLabelOff->Owner().SetActive(!isOn);
}

void FilterToggle::Setup(FilterButtonBase& filterButton, const base::Text& text, uint64_t filterIndex) {
  filterButton_ = filterButton;
  filterIndex_ = filterIndex;
  SetText(text);
  toggle->changed.Add(Life(), [this](bool isOn) { OnClickToggle(isOn); });
}

void FilterToggle::SetText(const base::Text& text) {
  itemLabelOn->SetText(text);
  itemLabelOff->SetText(text);
}

void CharacterFilterToggle::Setup(FilterButtonBase& filterButton, int64_t characterId,
                                  std::shared_ptr<engine::Sprite> sprite, uint64_t filterIndex) {
  FilterToggle::Setup(filterButton, "", filterIndex);
  image->Owner().MoveToFirst();
  SetCharacterId(characterId);
  SetImage(std::move(sprite));
}

void CharacterFilterToggle::SetImage(std::shared_ptr<engine::Sprite> sprite) {
  ShowPicture(*image, std::move(sprite));
}

void FilterDialogConetnt::Initialize(FilterButtonBase& filterButton) {
  for (auto& [key, entry] : filterButton.filterItems) {
    if (auto* category = std::get_if<SkinCategory>(&entry)) {
      auto& toggle = Instantiate<FilterToggle>(filterToggle, toggleSkinParent.Get());
      toggle.Setup(filterButton, SkinUtility::GetSkinListCategoryName(*category), key);
      filterToggles_.push_back(toggle);
    } else {
      auto* card = std::get<FilterButtonBase::Character>(entry);
      auto* icon = MasterDataCollection::FindItem(card->iconId);
      auto& toggle = Instantiate<CharacterFilterToggle>(characterFilterToggle, toggleCharacterParent.Get());
      toggle.Setup(filterButton, card->characterId,
                   icon ? ResourcesLoader::LoadItemIcon(icon->imageId) : nullptr, key);
      filterToggles_.push_back(toggle);
    }
    // Follows Setup, so the handler already knows its button and bit; it can only write back the
    // value just read here.
    filterToggles_.back()->Toggle().SetOn((filterButton.filterItemList & key) != 0);
  }
  resetButton->clicked.Add(Life(), [this] { ResetFilter(); });
}

// Doesn't touch the mask itself: each toggle clears its own bit through its changed handler. The
// rows stay as they are until the dialog is confirmed.
void FilterDialogConetnt::ResetFilter() {
  for (auto& toggle : filterToggles_) toggle->Toggle().SetOn(false);
}

}
