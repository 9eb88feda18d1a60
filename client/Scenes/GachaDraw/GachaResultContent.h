#pragma once

// The panel of the result scene: one card, or ten in rows of 3, 4 and 3. Its animation turns the cards up,
// converts the duplicates into awakening items, shows the ceiling count and then makes the tap area live.

#include <functional>

#include "client/Api/Gacha/GachaBridgeDatum.h"
#include "client/Common/Icons/ItemIcon.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class CharacterCardCell;

struct GachaResultUtility {
  // How many awakening items a duplicate of that card became.
  static int32_t GetAwakeCount(VORN::GachaRewardType type, const VORN::GachaResultItem& item);
  static int32_t TutorialGetAwakeCount(const VORN::TutorialGachaResultInfo& info);
};

class GachaAwakeCell : public ItemIcon {
public:
  engine::Handle<engine::Label> _awakeCountText;
  BASE(ItemIcon)
  FIELDS(_awakeCountText)

  void SetAwakeCountText(int32_t count);
};

class GachaResultCell : public engine::Component {
public:
  engine::Handle<CharacterCardCell> _cardCell;
  engine::Handle<GachaAwakeCell> _awakeCell;
  FIELDS(_cardCell, _awakeCell)

  void SetCardCell(VORN::GachaRewardType type, const VORN::GachaResultItem& item);
  void SetTutorialCardCell(const VORN::TutorialGachaResultInfo& info);
  // Starts the conversion of a duplicate; false for a new card.
  bool ChangeCardToItem();
  // A new card of the highest rarity.
  bool IsRareAndNew() const { return isRare_ && !isExchange; }

private:
  void Show(int64_t uniqueCardId, bool isExchanged, int32_t awakeCount);

  bool isExchange = false, isRare_ = false;
};

class GachaResultMileage : public engine::Component {
public:
  engine::Handle<engine::Label> _beforeText, _afterText;
  FIELDS(_beforeText, _afterText)

  void SetMileageText(const GachaBridgeDatum& datum);
};

class GachaResultContent : public engine::Component {
public:
  // Each child of a row is a slot, whose first child is its cell.
  engine::Handle<engine::Object> _topResult, _centerResult, _bottomResult;
  engine::Handle<GachaResultMileage> _resultMileage;
  engine::Handle<engine::Object> reDrawButton, confimTutorialGachaButton;
  // Behind each of ten cards, and behind a single one, which is shown so much larger.
  std::vector<engine::Handle<engine::Object>> rareLights;
  engine::Handle<engine::Object> singleLight;
  float singleScale = 1;
  FIELDS(_topResult, _centerResult, _bottomResult, _resultMileage, reDrawButton, confimTutorialGachaButton,
         rareLights, singleLight, singleScale)

  // The events of the panel's animation.
  void ChangeCardToItem();
  void ShowMileageAndTap();
  void CallActiveTapAreaAction() { _activeTapAreaAction(); }
  OPERATIONS(ChangeCardToItem, ShowMileageAndTap, CallActiveTapAreaAction)

  void SetDatum(const GachaBridgeDatum& bridge);
  void SetActiveTapAreaAction(std::function<void()> action) { _activeTapAreaAction = std::move(action); }

private:
  // Shows the cells for so many entries and returns them in the entries' order.
  std::vector<GachaResultCell*> ShowCells(std::size_t count);

  bool isTutorial_ = false;
  std::function<void()> _activeTapAreaAction = [] {};
};

}
