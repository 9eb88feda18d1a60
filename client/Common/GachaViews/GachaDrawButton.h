#pragma once

// The buttons that start a draw: one for each number of draws, showing the payment that it will use.

#include <functional>

#include "client/Api/Gacha/GachaDatum.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The look that the circle shop's buy button shares.
class GachaButtonFace : public engine::Component {
public:
  engine::Handle<engine::Label> _drawCount, _resourceCount;
  engine::Handle<engine::Image> _resourceIcon, _buttonImage;
  std::shared_ptr<engine::Sprite> _gachaCoinSprite, _diaSprite, _oneButtonSprite, _tenButtonSprite;
  FIELDS(_drawCount, _resourceCount, _resourceIcon, _buttonImage, _gachaCoinSprite, _diaSprite,
         _oneButtonSprite, _tenButtonSprite)

protected:
  void ShowDrawCount(int32_t count);
  // An unknown type has no icon.
  void ShowPrice(const base::Text& type, int64_t itemId, const base::Text& price);
};

class GachaDrawButton : public GachaButtonFace {
public:
  using Draw = VORN::Ref<GachaDrawDatum>;
  BASE(GachaButtonFace)

  std::function<void(Draw)> onClickEvent = [](Draw) {};
  void OnClick() { onClickEvent(_currentDatum); }
  OPERATIONS(OnClick)

  // The options have the same number of draws.
  void SetDatum(const std::vector<Draw>& group);
  // Gacha stones, unless an item pays for it all; premium stones only where nothing else is accepted. Absent
  // when no option has a known type.
  static Draw ChoiceGachaDrawResource(const std::vector<Draw>& group);

private:
  Draw _currentDatum;
};

class GachaButtonGroup : public engine::Component {
public:
  using Draw = GachaDrawButton::Draw;

  std::vector<engine::Handle<GachaDrawButton>> _gachaDrawButtons;
  FIELDS(_gachaDrawButtons)

  std::function<void(Draw)> onClickDrawEvent = [](Draw) {};

  void Initialize();
  void SetData(const std::vector<Draw>& options);
  // Presses every button, also the hidden ones.
  void RollTutorialGacha();
};

}
