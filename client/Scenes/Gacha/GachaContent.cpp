/*
 * Turns the gachas from the server into the data that the character view shows, wires the draw
 * buttons and the preview, and moves the background strips. Setup keeps the gachas of character
 * cards, gives each a list of draws built from its payments, and passes them to the view with the
 * exchange infos and the id of the chosen gacha. Initialize sets up the view and the preview,
 * whose callback shows or hides the parts around the page.
 */
#include "client/Scenes/Gacha/GachaContent.h"

#include "client/Common/Bars/Header.h"
#include "client/Common/GachaViews/GachaPreview.h"
#include "client/Scenes/Gacha/GachaSceneController.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

using namespace engine;

void CharacterGachaView::Initialize() {
  GachaViewBase::Initialize();
  _gachaButtonGroup->Initialize();
  _gachaButtonGroup->onClickDrawEvent = Bound(*this, [this](Draw datum) { OnClickDraw(datum); });
}

void CharacterGachaView::SetDatum(Gacha datum) {
  GachaViewBase::SetDatum(datum);
  // A null gacha leaves the buttons with the data they had.
  if (datum) _gachaButtonGroup->SetData(datum->DrawData);
}

void SkinGachaView::Initialize() {
  GachaViewBase::Initialize();
  if (_gachaBannerScroll) _gachaBannerScroll->Owner().SetActive(false);
  _gachaButtonGroup->Owner().SetActive(false);
}

void GachaBackground::OnStarted() {
  constexpr float seconds = 10, step = 1152, rightEnd = 1188, leftEnd = rightEnd - 3 * step,
                  lowerRowShift = 146;
  const Handle<Object> rows[2][3] = {{_bg1_1, _bg1_2, _bg1_3}, {_bg2_1, _bg2_2, _bg2_3}};
  Sequence drift(*this);
  // In each phase the next strip arrives at the right end and jumps back to the left one.
  for (int phase = 0; phase < 3; ++phase) {
    for (int row = 0; row < 2; ++row) {
      float shift = float(row) * lowerRowShift;
      for (int strip = 0; strip < 3; ++strip) {
        // The targets lie one step apart. In phase 0 strips 0, 1 and 2 of the upper row head for
        // 1188, 36 and -1116; in phase 1 strip 0, back at -2268, heads for -1116. So a strip moves
        // 1152 in 10 seconds.
        float x = rightEnd - step * float((strip - phase + 3) % 3) + shift;
        drift.Insert(seconds * float(phase), SlideXTo(*rows[row][strip], x, seconds).SetEase(Ease::Linear));
      }
    }
    for (int row = 0; row < 2; ++row) {
      drift.Insert(seconds * float(phase + 1),
                   SlideXTo(*rows[row][phase], leftEnd + float(row) * lowerRowShift, 0));
    }
  }
  // After phase 2 the strips rest at 36, -1116 and -2268, one step left of phase 0's targets, so
  // the repeat joins on without a jump.
  drift.SetLoops(Endless);
}

void GachaContent::Initialize() {
  _characterGachaView->Initialize();
  preview->Initialize(Bound(*this, [this](bool isShown) {
    _header->Owner().SetActive(isShown);
    // Looked up only when the preview calls, so this page must lie below a GachaSceneController by
    // then.
    auto& scene = *Owner().GetInParents<GachaSceneController>();
    scene._footer->Owner().SetActive(isShown);
    scene._gachaBgContent->Owner().SetActive(isShown);
  }));
}

void GachaContent::Setup(const GachaStartBridgeDatum& bridgeDatum) {
  _characterGachaView->SetData(ConvertToCharacterGachaData(bridgeDatum.Gachas), bridgeDatum.ExchangeInfos,
                               bridgeDatum.ExchangeGachaPointInfos, bridgeDatum.GachaId);
  _currentType = VORN::GachaRewardType::CharacterCard;
}

std::vector<VORN::Ref<GachaDatum>>
GachaContent::ConvertToCharacterGachaData(const base::List<VORN::Ref<VORN::GachaInfo>>& gachas) {
  std::vector<VORN::Ref<GachaDatum>> data;
  for (auto& gacha : gachas) {
    if (!gacha || gacha->RewardType != VORN::GachaRewardType::CharacterCard) continue;
    data.push_back(GachaDatum{.Id = gacha->Id,
                              .DrawData = ConvertToGachaDrawData(*gacha),
                              .HomeBannerAsset = gacha->HomeBannerAsset,
                              .GachaBannerAsset = gacha->GachaBannerAsset,
                              .GachaBgAsset = gacha->GachaBgAsset,
                              .Term = gacha->Term,
                              .SkinId = gacha->SkinId});
  }
  return data;
}

// Keeps the order of the payments: two of them with both buttons shown give draws of 1, 10, 1 and
// 10. Null payments are skipped.
auto GachaContent::ConvertToGachaDrawData(const VORN::GachaInfo& gacha) -> Draws {
  Draws draws;
  for (auto& resource : gacha.Resources) {
    if (!resource) continue;
    auto paid = ConvertToGachaDrawDataByResource(resource, gacha.Displays1Button, gacha.Displays10Button);
    draws.insert(draws.end(), paid.begin(), paid.end());
  }
  return draws;
}

auto GachaContent::ConvertToGachaDrawDataByResource(VORN::Ref<VORN::GachaResourceInfo> resource, bool isOne,
                                                    bool isMulti) -> Draws {
  Draws draws;
  if (isOne) draws.push_back(GachaDrawDatum{resource, 1});
  if (isMulti) draws.push_back(GachaDrawDatum{resource, 10});
  return draws;
}

}
