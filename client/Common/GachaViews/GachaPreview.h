#pragma once

// The preview of a gacha's featured cards: a dialog that lists them, and the card detail of the one chosen.
// The gacha page and the circle shop's gacha page each have one, and hide their own parts while the detail is
// shown.

#include <map>

#include "client/Common/CardViews/User3DModelDialog.h"
#include "client/Common/GachaViews/GachaViewBase.h"

namespace Vorn {

class CharacterCardDetail;

class GachaPickupList : public User3DModelDialog {
public:
  BASE(User3DModelDialog)

  // The dialog's confirm button, which answers once a card is chosen.
  engine::Handle<engine::Button> button;

  void CreatePickupTable(const CardCellData& data);
  engine::Handle<CharacterCardCell> GetSelectCell() const { return selectCardCell; }

private:
  void OnClickCard(const CardCellDatum& datum);
};

class GachaPreview : public engine::Component {
public:
  using Cards = std::vector<VORN::Ref<VORN::UserCardInfo>>;

  engine::Handle<GachaViewBase> view;
  engine::Handle<engine::Button> _detailButton;
  engine::Handle<CharacterCardDetail> _charaDetail;
  engine::Handle<engine::Label> _attentionText;
  FIELDS(view, _detailButton, _charaDetail, _attentionText)

  // `showPage` is told whether the page's own parts are to be seen.
  void Initialize(std::function<void(bool)> showPage);
  // The pickups of the normal lineups; without any, their cards of rarity 5.
  static Cards FeaturedCards(const VORN::GachaWinningRates& rates);

private:
  // No note is due while the profile is shown.
  void HiddentAttention(bool isProfile);
  void OnClickDetailButton();
  engine::Routine<> ShowFeaturedCards();
  void OnClickDetailButtonBack();
  void PickupCharacterDialog();
  void ShowCharaDetail(bool isDetail, VORN::Ref<VORN::UserCardInfo> info);
  const Cards& CurrentCharaDetaliList() { return charaDetailCache[gachaId_]; }

  std::function<void(bool)> showPage_;
  // The gacha whose cards are previewed.
  int64_t gachaId_ = 0;
  std::map<int64_t, Cards> charaDetailCache;
};

}
