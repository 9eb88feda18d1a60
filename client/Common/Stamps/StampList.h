#pragma once

// The stamp picker: the player's stamps by category, and before them the ones used last. A tap hands the
// stamp's id to the screen, which sends it.
//
//   Stamps from=stamps/picker off            (stamps/battle-picker for the lower, wider one)
//   stampList->Setup(this);                  // a component that is an IStampListEventReceiver
//
// The picker is built on its first frame. Scenes that show it prefetch StampList::Bundles.

#include <functional>

#include "client/Loader/Bundles.h"
#include "client/Net/BattleEventReceivers.h"
#include "core/Master/Items.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Image.h"

namespace Vorn {

class IStampListEventReceiver {
public:
  virtual ~IStampListEventReceiver() = default;
  virtual void OnClickStamp(int64_t id) = 0;
};

// One category. Stamps are named by their image ids, which are decimal numbers.
struct StampDetailDatum {
  base::Text categoryName;
  std::shared_ptr<engine::Sprite> categoryLogoSprite;
  base::List<base::Text> stampList = base::List<base::Text>::Empty();
};

class StampCategoryButton : public engine::Component {
public:
  using Datum = std::shared_ptr<StampDetailDatum>;

  engine::Handle<engine::Button> _actionButton;
  // `_bg` is shown while the category is selected.
  engine::Handle<engine::Image> _bg, _logoImage;
  FIELDS(_actionButton, _bg, _logoImage)

  void SetUp(Datum info);
  void SetAction(std::function<void(const Datum&)> callback) { _callback = std::move(callback); }
  void CallAction() { _callback(_categoryDatum); }
  void SetSelectImage(bool isSelect) { _bg->Owner().SetActive(isSelect); }

private:
  Datum _categoryDatum;
  std::function<void(const Datum&)> _callback = [](const Datum&) {};
};

class StampList : public engine::Component {
public:
  using Datum = StampCategoryButton::Datum;
  static constexpr std::size_t StampHistoryLimitCount = 12;
  static constexpr const char* Bundles[] = {Vorn::Bundles::Stamp, Vorn::Bundles::StampCategoryLogo,
                                            "Sound/Se/17401012"};

  engine::Handle<engine::Object> itemParent;
  engine::Handle<engine::Button> buttonOrigin;
  engine::Handle<engine::ScrollView> _categoryScroll;
  engine::Handle<StampCategoryButton> _categoryButton;
  std::shared_ptr<engine::Sprite> _historyLogo;
  // Shown in place of the stamps while the history is empty.
  engine::Handle<engine::Object> emptyHint;
  FIELDS(itemParent, buttonOrigin, _categoryScroll, _categoryButton, _historyLogo, emptyHint)

  Registered<IStampListEventReceiver> receiver;

  void OnStarted() override;

  void Setup(Registered<IStampListEventReceiver> value) { receiver = value; }
  void SetHistoryStampList();
  // Adds a category for each one of which the player owns a stamp.
  void SortStamp(const base::List<const ItemObzekt::Obzekt*>& rows);
  void CreateCategoryButton();
  void SetUpStampView(const Datum& datum);
  void SetCategorySelectImage();
  void OnClickStamp(int64_t id);
  // Moves the stamp to the front of the history and saves that.
  void SaveStampHistory(const base::Text& id);

private:
  // The history comes first.
  std::vector<Datum> stampDetails;
  Datum selectDatum;
  std::vector<engine::Handle<StampCategoryButton>> categoryButtons;
  engine::Handle<StampCategoryButton> selectCategoryButton;
};

}
