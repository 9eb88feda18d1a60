/*
 * Builds the skin icons and the category tabs, and turns taps into set and remove events. SetDatum
 * makes an icon for each entry and marks what the card wears; OnFrame and UpdateItemList later
 * show entries as owned. A tap goes through CheckChoicedCategory, which decides between a swap and
 * a plain toggle. The tab row and the filter both sort skins with TabOf, so that they agree on
 * where a skin belongs.
 */
#include "client/Common/CardDetail/Skins/SkinLists.h"

#include <algorithm>
#include <set>

#include "client/Common/CardDetail/Skins/CharacterCardChangeSkinInfo.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/ShowEntries.h"
#include "core/State/UserData.h"

namespace Vorn {

using engine::Bound;
using VORN::SkinInfo;

namespace {

// Categories act as bit masks here: two overlap as soon as they share one bit, so a skin that
// covers several categories clashes with a pick in each of them.
bool Overlap(SkinCategory a, SkinCategory b) { return int(a) & int(b); }

// A skin that shares a bit with Set is filed under Set as a whole, whatever other bits it has, so
// it gets one tab instead of a mixed value.
SkinCategory TabOf(const SkinInfo& skin) {
  auto category = SkinUtility::GetSkinCategory(skin);
  return Overlap(category, SkinCategory::Set) ? SkinCategory::Set : category;
}

}

void SkinChoiceItemList::Show(ChoiceSkinIcon& icon, const CharacterCardSkinDatum& entry) {
  icon.SetDatum(entry.SkinInfo, "", Bound(*this, [this](const SkinInfo& info) { OnClickSkinItem(info); }));
  icon.SetSkinDatum(entry);
}

void SkinChoiceItemList::SetDatum(const SkinEntries& entries, const VORN::UserCardInfo& card) {
  // The callback below appends, so the handles of the last list must go first; otherwise IconOf
  // and GetChoiceSkins would still see them.
  _choiceSkinIcons.clear();
  auto id = [](auto& entry) { return entry.SkinInfo.SkinId; };
  ShowEntries(*_SkinItemScroll->content, *_SkinItem, entries, id, [&](ChoiceSkinIcon& icon, auto& entry) {
    Show(icon, entry);
    icon.SetChoice(std::ranges::count(card.SkinIds, entry.SkinInfo.SkinId));
    _choiceSkinIcons.emplace_back(icon);
  });
  firstSkinIcon = _choiceSkinIcons.empty() ? nullptr : _choiceSkinIcons.front();
  _SkinItemScroll->SetHeight(1);
  // Forgetting the revision forces the OnFrame call below to compare the new entries at once, even
  // if UserData hasn't changed since the last list.
  shownRevision_.reset();
  OnFrame();
}

void SkinChoiceItemList::OnFrame() {
  auto revision = UserData::Instance().Revision();
  // Stores the present revision and compares the one before, so the loop runs once per change:
  // with 7 stored and 8 present it goes on, and the next frame finds 8 and returns. An empty
  // optional equals no number, so it gets through.
  if (std::exchange(shownRevision_, revision) == revision) return;
  for (auto& icon : _choiceSkinIcons) {
    auto entry = icon->SkinDatum();
    bool isNew = entry.SkinInfo.Status != VORN::SkinStatus::Owned &&
                 CharacterCardChangeSkinInfo::IsOwned(entry.SkinInfo);
    if (!isNew) continue;
    entry.SkinInfo.Status = VORN::SkinStatus::Owned;
    Show(*icon, entry);
  }
}

void SkinChoiceItemList::FilterSkinItemCategory(SkinCategory category) {
  for (auto& icon : _choiceSkinIcons) {
    // Hidden icons stay in _choiceSkinIcons, so GetChoiceSkins still returns picks that the
    // present tab doesn't show.
    icon->Owner().SetActive(category == SkinCategory::All || Overlap(category, TabOf(icon->Info())));
  }
  _SkinItemScroll->SetHeight(1);
}

ChoiceSkinIcon* SkinChoiceItemList::IconOf(int64_t skinId) const {
  auto found =
      std::ranges::find_if(_choiceSkinIcons, [&](auto& icon) { return icon->Info().SkinId == skinId; });
  return found == _choiceSkinIcons.end() ? nullptr : found->Get();
}

void SkinChoiceItemList::UpdateItemList(const VORN::UserCardInfo& card) {
  for (int64_t skinId : card.SkinIds) {
    auto* icon = IconOf(skinId);
    if (!icon) continue;
    auto entry = icon->SkinDatum();
    entry.SkinInfo.Status = VORN::SkinStatus::Owned;
    Show(*icon, entry);
  }
}

SkinEntries SkinChoiceItemList::GetChoiceSkins() const {
  SkinEntries picks;
  for (auto& icon : _choiceSkinIcons) {
    if (icon->IsChoice()) picks.push_back(icon->SkinDatum());
  }
  return picks;
}

// The skin itself is skipped, so a tap on a picked skin finds no conflict with its own mark and
// can take it back. Two weapons clash if their weapon categories are equal.
std::optional<SkinInfo> SkinChoiceItemList::CheckChoicedCategory(const SkinInfo& info) const {
  auto category = SkinUtility::GetSkinCategory(info);
  for (auto& [other, offer] : GetChoiceSkins()) {
    if (other.SkinId == info.SkinId || !Overlap(category, SkinUtility::GetSkinCategory(other))) continue;
    bool isOtherWeapon = category == SkinCategory::Weapon &&
                         SkinUtility::GetWeaponCategory(other) != SkinUtility::GetWeaponCategory(info);
    if (!isOtherWeapon) return other;
  }
  return std::nullopt;
}

// A swap and a new pick both end in the set event. Taking a pick back sends the remove event
// instead, with true because no other pick follows.
void SkinChoiceItemList::OnClickSkinItem(const SkinInfo& info) {
  if (auto conflict = CheckChoicedCategory(info)) {
    ChangeChoiceSkin(info, *conflict);
  } else if (!ChoiceSkin(info)) {
    return _onClickRemoveSkinItemEvent(info, true, GetChoiceSkins());
  }
  _onClickSetSkinItemEvent(info);
}

// The old mark is cleared before the event and the new one set after it, so the picks that the
// listener gets contain neither of the two skins.
void SkinChoiceItemList::ChangeChoiceSkin(const SkinInfo& afterInfo, const SkinInfo& beforeInfo) {
  if (auto* before = IconOf(beforeInfo.SkinId)) before->SetChoice(false);
  _onClickRemoveSkinItemEvent(beforeInfo, false, GetChoiceSkins());
  if (auto* after = IconOf(afterInfo.SkinId)) after->SetChoice(true);
}

bool SkinChoiceItemList::ChoiceSkin(const SkinInfo& info) {
  auto* icon = IconOf(info.SkinId);
  if (icon) icon->SetChoice(!icon->IsChoice());
  return icon && icon->IsChoice();
}

void SkinChoiceItemList::OpenChangeSkinConfirmDialog(const SkinInfo& afterInfo, const SkinInfo& beforeInfo,
                                                     SetAction callback) {
  // The infos are captured by copy because the answer comes after this call has returned. Id 1 is
  // the OK button; with another id the picks stay as they are.
  auto onSelect = Bound(*this, [=, this](int32_t id) {
    if (id != 1) return;
    ChangeChoiceSkin(afterInfo, beforeInfo);
    if (callback) callback(afterInfo);
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("情報", {{0, "キャンセル"}, {1, "OK"}}, onSelect),
      SimpleTextDialogContent::Create("同一カテゴリのスキンを既に装着しています。\n入れ替えますか。\n\n" +
                                      SkinUtility::GetSkinName(beforeInfo) + "\n↓\n" +
                                      SkinUtility::GetSkinName(afterInfo) + "\n"));
}

void SkinCategoryToggle::Initialize() {
  _toggle->changed.Add(Life(), [this](bool isOn) { OnChangeValue(isOn); });
  _isInitialized = true;
}

void SkinCategoryToggle::SetCategory(SkinCategory category) {
  _category = category;
  for (auto& label : _categoryName) label->SetText(SkinUtility::GetSkinListCategoryName(category));
}

void SkinCategoryList::Setup(const SkinEntries& entries) {
  std::set<SkinCategory> present;
  // The set drops duplicates and sorts by enum value: entries filed under Weapon, Set and Weapon
  // give two categories, and with All in front three tabs.
  for (auto& entry : entries) present.insert(TabOf(entry.SkinInfo));
  present.erase(SkinCategory::None);
  std::vector categories{SkinCategory::All};
  categories.insert(categories.end(), present.begin(), present.end());
  Setup(categories);
}

void SkinCategoryList::Setup(const std::vector<SkinCategory>& categories) {
  _toggles.clear();
  ShowEntries(
      *_scroll->content, *_categoryItem, categories, [&](SkinCategoryToggle& tab, SkinCategory category) {
        // A tab that is used again already has its listener; a second Initialize would add another
        // and report each change twice.
        if (!tab.IsInitialized()) {
          tab.Initialize();
          tab.SetGroup(_scroll->content->Get<engine::ToggleGroup>());
          tab.SetChangeValueEvent(
              Bound(*this, [this](bool isOn, SkinCategory chosen) { OnChangeValueToggle(isOn, chosen); }));
        }
        tab.SetCategory(category);
        _toggles[category] = tab;
      });
}

void SkinCategoryList::ForceChangeCategory(SkinCategory category) {
  if (auto tab = _toggles.find(category); tab != _toggles.end()) tab->second->SetOn(true);
}

void SkinCategoryList::OnChangeValueToggle(bool isOn, SkinCategory category) {
  // In a toggle group one tab goes off when another goes on; dropping the off report leaves one
  // event for each switch.
  if (isOn) _onSelectSkinCategoryEvent(category);
}

}
