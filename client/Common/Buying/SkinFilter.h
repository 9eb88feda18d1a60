#pragma once

// Narrows the skin page to chosen categories and characters. The choice is a mask with one bit a toggle: six
// categories, then the characters. Within a group the choices are alternatives; both groups must hold.

#include <map>
#include <variant>

#include "client/Api/Shop/ShopDatum.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/Cards.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class FilterButtonBase : public engine::Component {
public:
  using Rows = std::vector<ShopLineupItemDatum>;
  using Character = const CharacterCardObzekt::Obzekt*;
  // By their bits.
  using Entries = std::map<uint64_t, std::variant<SkinCategory, Character>>;

  // One look of the button; the template keeps the two on child objects.
  class ButtonSetting : public engine::Component {
  public:
    std::shared_ptr<engine::Sprite> buttonImage;
    std::string buttonText;
    engine::Colour buttonTextColor{1, 1, 1, 1};
    FIELDS(buttonImage, buttonText, buttonTextColor)
  };

  // The template of a FilterDialogConetnt.
  std::string sortDialog;
  engine::Handle<engine::Button> button;
  engine::Handle<engine::Label> buttonText, statusText;
  engine::Handle<ButtonSetting> filterButtonSetting, noFilterButtonSetting;
  FIELDS(sortDialog, button, buttonText, statusText, filterButtonSetting, noFilterButtonSetting)

  Entries filterItems;
  // The chosen bits. The toggles change it while their dialog is open.
  uint64_t filterItemList = 0;

  virtual void OnClickFilter() {}

  void Setup(std::function<void(const Rows&)> callback);
  void SetButton(const ButtonSetting& setting);
  // Hands what `filterAction` selects to the callback.
  void Filter(const std::function<Rows()>& filterAction);

  bool isFilter() const { return filterItemList != 0; }

protected:
  // The bits by which the shown rows were filtered.
  uint64_t shownItemList_ = 0;

private:
  void ShowState() { SetButton(isFilter() ? *filterButtonSetting : *noFilterButtonSetting); }

  std::function<void(const Rows&)> filterCallback_ = [](auto&) {};
};

class ShopSkinFilterButton : public FilterButtonBase {
public:
  BASE(FilterButtonBase)

  void OnClickFilter() override;

  // Filters at once. A lineup without skins hides the button and keeps its rows.
  void Setup(const Rows& shopData, std::function<void(const Rows&)> callback);
  // Whether there is a skin among the rows.
  bool SetShopData(const Rows& shopData);
  void Filter();

private:
  struct SkinRow {
    SkinCategory category = SkinCategory::None;
    int64_t characterId = 0;
    ShopLineupItemDatum row;
  };

  Rows Select() const;

  std::vector<SkinRow> skinData_;
};

class FilterToggle : public engine::Component {
public:
  engine::Handle<engine::Toggle> toggle;
  engine::Handle<engine::Label> itemLabelOn, itemLabelOff;
  FIELDS(toggle, itemLabelOn, itemLabelOff)

  virtual void OnClickToggle(bool isOn);

  void Setup(FilterButtonBase& filterButton, const base::Text& text, uint64_t filterIndex);
  void SetText(const base::Text& text);

  engine::Toggle& Toggle() const { return *toggle; }

private:
  engine::Handle<FilterButtonBase> filterButton_;
  uint64_t filterIndex_ = 0;
};

class CharacterFilterToggle : public FilterToggle {
public:
  engine::Handle<engine::Image> image;
  BASE(FilterToggle)
  FIELDS(image)

  void Setup(FilterButtonBase& filterButton, int64_t characterId, std::shared_ptr<engine::Sprite> sprite,
             uint64_t filterIndex);
  void SetImage(std::shared_ptr<engine::Sprite> sprite);
  void SetCharacterId(int64_t characterId) { characterId_ = characterId; }

  int64_t CharacterId() const { return characterId_; }

private:
  int64_t characterId_ = 0;
};

class FilterDialogConetnt : public DialogContent {
public:
  engine::Handle<engine::Object> toggleSkinParent, toggleCharacterParent;
  // Templates.
  std::string filterToggle, characterFilterToggle;
  engine::Handle<engine::Button> resetButton;
  FIELDS(toggleSkinParent, toggleCharacterParent, filterToggle, characterFilterToggle, resetButton)

  // One toggle for each of the button's entries.
  void Initialize(FilterButtonBase& filterButton);
  void ResetFilter();

private:
  std::vector<engine::Handle<FilterToggle>> filterToggles_;
};

}
