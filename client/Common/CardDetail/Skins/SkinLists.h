#pragma once

// The body of the skin panel: one icon for each skin, and a row of tabs that filter them by category. A tap
// on an icon picks the skin or takes it back. Of each category one skin can be picked, and one weapon of each
// weapon category. Nothing else keeps the picks: GetChoiceSkins reads them from the marks on the icons.

#include <map>

#include "client/Common/Icons/SkinIcon.h"
#include "core/Cards/SkinUtility.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

class SkinChoiceItemList : public engine::Component {
public:
  using SetAction = std::function<void(const VORN::SkinInfo&)>;
  // `isModelLoad` is false when another pick of the category follows at once.
  using RemoveAction = std::function<void(const VORN::SkinInfo&, bool isModelLoad, const SkinEntries& picks)>;

  engine::Handle<engine::ScrollView> _SkinItemScroll;
  engine::Handle<ChoiceSkinIcon> _SkinItem;
  FIELDS(_SkinItemScroll, _SkinItem)

  // Shows what the player has come to own meanwhile.
  void OnFrame() override;

  // None while the list is empty.
  engine::Handle<ChoiceSkinIcon> firstSkinIcon;

  // What the card wears is picked.
  void SetDatum(const SkinEntries& entries, const VORN::UserCardInfo& card);
  void FilterSkinItemCategory(SkinCategory category);
  // Marks what the card wears as owned.
  void UpdateItemList(const VORN::UserCardInfo& card);
  void OnClickSkinItem(const VORN::SkinInfo& info);
  // Asks before one pick replaces another.
  void OpenChangeSkinConfirmDialog(const VORN::SkinInfo& afterInfo, const VORN::SkinInfo& beforeInfo,
                                   SetAction callback);
  void SetClickSetSkinItemEvent(SetAction action) { _onClickSetSkinItemEvent = std::move(action); }
  void SetClickRemoveSkinItemEvent(RemoveAction action) { _onClickRemoveSkinItemEvent = std::move(action); }
  // Picks `afterInfo` in place of `beforeInfo`.
  void ChangeChoiceSkin(const VORN::SkinInfo& afterInfo, const VORN::SkinInfo& beforeInfo);
  // Picks the skin or takes it back; true when it is picked now.
  bool ChoiceSkin(const VORN::SkinInfo& info);

  // In the order of the list.
  SkinEntries GetChoiceSkins() const;
  // The pick that can't be worn together with that skin.
  std::optional<VORN::SkinInfo> CheckChoicedCategory(const VORN::SkinInfo& info) const;

private:
  void Show(ChoiceSkinIcon& icon, const CharacterCardSkinDatum& entry);
  ChoiceSkinIcon* IconOf(int64_t skinId) const;

  std::vector<engine::Handle<ChoiceSkinIcon>> _choiceSkinIcons;
  // Of UserData; none before the list has been compared with it.
  std::optional<uint64_t> shownRevision_;
  SetAction _onClickSetSkinItemEvent = [](auto&) {};
  RemoveAction _onClickRemoveSkinItemEvent = [](auto&, bool, auto&) {};
};

class SkinCategoryToggle : public engine::Component {
public:
  using ChangeAction = std::function<void(bool isOn, SkinCategory)>;

  engine::Handle<engine::Toggle> _toggle;
  // The tab's two looks have one label each.
  std::vector<engine::Handle<engine::Label>> _categoryName;
  FIELDS(_toggle, _categoryName)

  void Initialize();
  void SetCategory(SkinCategory category);
  void SetChangeValueEvent(ChangeAction action) { _onChangeValueEvent = std::move(action); }
  void OnChangeValue(bool isOn) { _onChangeValueEvent(isOn, _category); }
  void SetOn(bool isOn) { _toggle->SetOn(isOn); }
  void SetGroup(engine::ToggleGroup* group) { _toggle->SetGroup(group); }

  bool IsOn() const { return _toggle->IsOn(); }
  bool IsInitialized() const { return _isInitialized; }

private:
  bool _isInitialized = false;
  SkinCategory _category = SkinCategory::All;
  ChangeAction _onChangeValueEvent = [](bool, SkinCategory) {};
};

class SkinCategoryList : public engine::Component {
public:
  // Its content carries the toggle group.
  engine::Handle<engine::ScrollView> _scroll;
  engine::Handle<SkinCategoryToggle> _categoryItem;
  FIELDS(_scroll, _categoryItem)

  // "ALL", then the categories that occur among the entries.
  void Setup(const SkinEntries& entries);
  void Setup(const std::vector<SkinCategory>& categories);
  void ForceChangeCategory(SkinCategory category);
  void SetSelectSkinCategoryEvent(std::function<void(SkinCategory)> action) {
    _onSelectSkinCategoryEvent = std::move(action);
  }
  void OnChangeValueToggle(bool isOn, SkinCategory category);

private:
  std::map<SkinCategory, engine::Handle<SkinCategoryToggle>> _toggles;
  std::function<void(SkinCategory)> _onSelectSkinCategoryEvent = [](SkinCategory) {};
};

}
