#pragma once

// The page of the gacha scene on which the player picks a gacha and draws, with its views and its background.

#include "client/Common/GachaViews/GachaDrawButton.h"
#include "client/Common/GachaViews/GachaViewBase.h"

namespace Vorn {

class GachaPreview;
class Header;

// A view with draw buttons.
class CharacterGachaView : public GachaViewBase {
public:
  engine::Handle<GachaButtonGroup> _gachaButtonGroup;
  BASE(GachaViewBase)
  FIELDS(_gachaButtonGroup)

  void Initialize() override;
  void SetDatum(Gacha datum) override;
};

class TacticsGachaView : public CharacterGachaView {
public:
  BASE(CharacterGachaView)
};

// Shows a gacha without offering to draw it.
class SkinGachaView : public GachaViewBase {
public:
  engine::Handle<GachaButtonGroup> _gachaButtonGroup;
  BASE(GachaViewBase)
  FIELDS(_gachaButtonGroup)

  void Initialize() override;
};

class GachaBgContent : public engine::Component {
public:
  engine::Handle<engine::Image> _gachaBgImage;
  FIELDS(_gachaBgImage)
};

// Two rows of three strips that drift to the right without end.
class GachaBackground : public engine::Component {
public:
  engine::Handle<engine::Object> _bg1_1, _bg1_2, _bg1_3, _bg2_1, _bg2_2, _bg2_3;
  FIELDS(_bg1_1, _bg1_2, _bg1_3, _bg2_1, _bg2_2, _bg2_3)

  void OnStarted() override;
};

class GachaContent : public engine::Component {
public:
  using Draws = std::vector<VORN::Ref<GachaDrawDatum>>;

  engine::Handle<CharacterGachaView> _characterGachaView;
  engine::Handle<Header> _header;
  engine::Handle<GachaPreview> preview;
  FIELDS(_characterGachaView, _header, preview)

  void Initialize();
  void Setup(const GachaStartBridgeDatum& bridgeDatum);
  void ChangeGachaKind(VORN::GachaRewardType type) { _currentType = type; }
  void RollTutorialGacha() { _characterGachaView->_gachaButtonGroup->RollTutorialGacha(); }

  // Offers of anything but character cards are left out.
  static std::vector<VORN::Ref<GachaDatum>>
  ConvertToCharacterGachaData(const base::List<VORN::Ref<VORN::GachaInfo>>& gachas);
  // For each payment a single draw and a ten-draw, as far as the offer shows their buttons.
  static Draws ConvertToGachaDrawData(const VORN::GachaInfo& gacha);
  static Draws ConvertToGachaDrawDataByResource(VORN::Ref<VORN::GachaResourceInfo> resource, bool isOne,
                                                bool isMulti);

private:
  VORN::GachaRewardType _currentType = VORN::GachaRewardType::CharacterCard;
};

}
