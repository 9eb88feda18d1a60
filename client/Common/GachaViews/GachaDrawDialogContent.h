#pragma once

// The bodies of the draw's confirmations: what the player holds of a resource before and after.

#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

struct GachaDrawDialogDatum {
  base::Text Type;
  int64_t Id = 0, Count = 0;
};

class GachaDrawDialogContent : public DialogContent {
public:
  engine::Handle<MultiIcon> _resourceIcon;
  engine::Handle<engine::Label> _itemName, _text, _beforeCount, _afterCount, termText;
  // A layout may show the owned amount alone in place of the two counts, when it doesn't suffice.
  engine::Handle<engine::Label> _notEnoughCount;
  engine::Handle<engine::Object> _enoughGroup;
  // The legal note, due when premium stones are spent.
  engine::Handle<engine::Object> lawObject;
  FIELDS(_resourceIcon, _itemName, _text, _beforeCount, _afterCount, termText, _notEnoughCount, _enoughGroup,
         lawObject)

  void SetDatum(const GachaDrawDialogDatum& beforeDatum, const GachaDrawDialogDatum& afterDatum,
                const base::Text& resourceName, const base::Text& text, const base::Text& gachaLimit);
};

// With a second line for the gacha stones that premium stones are converted into.
class GachaExchangeDrawDialogContent : public GachaDrawDialogContent {
public:
  engine::Handle<MultiIcon> exchangedIcon;
  engine::Handle<engine::Label> exchangedItemName, exchangedBeforeCount, exchangedAfterCount;
  BASE(GachaDrawDialogContent)
  FIELDS(exchangedIcon, exchangedItemName, exchangedBeforeCount, exchangedAfterCount)

  void ClickButton();
  OPERATIONS(ClickButton)

  void SetDatum(const GachaDrawDialogDatum& beforeGemDatum, const GachaDrawDialogDatum& afterGemDatum,
                const base::Text& beforeExchangeName, const base::Text& text,
                const GachaDrawDialogDatum& beforeGachaGemDatum,
                const GachaDrawDialogDatum& afterGachaGemDatum, const base::Text& exchangedName,
                const base::Text& limit);
};

}
