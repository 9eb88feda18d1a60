#pragma once

// The grid of the card list. A cell reports its tap to the scroll, that to the content, and that to the
// scene.

#include "client/Common/CardViews/CardCellDatum.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

class CardListScroll : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  // The path of a cell.
  std::string cell = "cards/list-cell";
  // Shown in place of an empty list.
  engine::Handle<engine::Object> emptyNotice;
  FIELDS(scrollRect, cell, emptyNotice)

  base::Event<const CardCellDatum&> onClickCardEvent;

  void OnClickCard(const CardCellDatum& datum) { onClickCardEvent(datum); }
  // Cell i shows entry i; surplus cells are hidden. A screenful is filled at once, the rest over the next
  // frames.
  void CreateTable(CardCellData data, bool isUserCard);
  bool IsFilling() const { return filled_ < data_.size(); }

  void OnFrame() override;

private:
  void Fill(std::size_t count);

  CardCellData data_;
  bool isUserCard_ = true;
  std::size_t filled_ = 0;
};

class CardListContent : public engine::Component {
public:
  engine::Handle<CardListScroll> characterCardList;
  FIELDS(characterCardList)

  base::Event<const CardCellDatum&> onClickCharacterCardEvent;

  void OnClickCharacterCard(const CardCellDatum& datum) { onClickCharacterCardEvent(datum); }
  void Initialize();
  void SetCharacterCardList(const CardCellData& data) { characterCardList->CreateTable(data, true); }
};

}
