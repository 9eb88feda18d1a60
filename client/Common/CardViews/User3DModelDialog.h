#pragma once

// A dialog body in which the player picks one card from a grid: the card that the profile shows.

#include <map>

#include "client/Common/CardViews/CharacterCardCell.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

class User3DModelDialog : public DialogContent {
public:
  engine::Handle<engine::ScrollView> cardScrollRect;
  // The cells are copies of this one.
  engine::Handle<CharacterCardCell> card;
  // Shows the icon of the chosen card.
  engine::Handle<PlayerIcon> selectIcon;
  FIELDS(cardScrollRect, card, selectIcon)

  // Without a card the first fighter counts as chosen.
  void SetUp(const VORN::Ref<VORN::UserCardInfo>& info);
  void SetCardCell(int64_t characterCardId);
  void CreateTable(const VORN::Ref<VORN::UserCardInfo>& current, const CardCellData& data, bool isUserCard);
  int64_t UniqueCardId() const { return uniqueCardId; }

protected:
  CharacterCardCell& AddCell(const CardCellDatum& datum, bool isUserCard);
  // Moves the selection mark.
  void SelectCell(int64_t datumId);

  engine::Handle<CharacterCardCell> selectCardCell;
  std::map<int64_t, engine::Handle<CharacterCardCell>> cellLists;

private:
  void OnClickCard(const CardCellDatum& datum);

  int64_t uniqueCardId = 0;
};

}
