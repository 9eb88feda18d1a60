#include "client/Scenes/Cards/CardListContent.h"

#include "client/Common/CardViews/CharacterCardCell.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

namespace {

constexpr std::size_t CellsOnScreen = 24;
// Building a cell is the costly part; so many fit a frame with room to spare.
constexpr std::size_t CellsEachFrame = 12;

}

void CardListScroll::CreateTable(CardCellData data, bool isUserCard) {
  data_ = std::move(data);
  isUserCard_ = isUserCard;
  filled_ = 0;
  emptyNotice->SetActive(data_.empty());
  auto& cells = scrollRect->content->Children();
  for (std::size_t i = data_.size(); i < cells.size(); ++i) cells[i]->SetActive(false);
  // Cells that exist are cheap to fill, and may be the ones in view.
  Fill(std::max(CellsOnScreen, cells.size()));
}

void CardListScroll::OnFrame() { Fill(CellsEachFrame); }

void CardListScroll::Fill(std::size_t count) {
  engine::Object& content = *scrollRect->content;
  for (; count && IsFilling(); --count, ++filled_) {
    if (!content.Child(filled_)) {
      Instantiate<CharacterCardCell>(cell, &content).onClickCardEvent.Add(Life(), [this](auto& datum) {
        OnClickCard(datum);
      });
    }
    auto& shown = *content.Child(filled_)->Get<CharacterCardCell>();
    shown.Owner().SetActive(true);
    shown.isUserCard = isUserCard_;
    shown.SetDatum(data_[filled_]);
  }
}

void CardListContent::Initialize() {
  characterCardList->onClickCardEvent.AddOnce(this, Life(),
                                              [this](auto& datum) { OnClickCharacterCard(datum); });
}

}
