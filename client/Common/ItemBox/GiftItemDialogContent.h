#pragma once

#include "client/Common/Icons/ItemIcon.h"
#include "client/Common/Icons/SkinIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// Asks whether to give an item or a skin away (boxes/Gift).
class GiftItemDialogContent : public DialogContent {
public:
  static GiftItemDialogContent& Create();

  engine::Handle<ItemIcon> itemIcon;
  engine::Handle<SkinIcon> skinIcon;
  engine::Handle<engine::Label> description, quantity1Text, quantity2Text;
  FIELDS(itemIcon, skinIcon, description, quantity1Text, quantity2Text)

  // How many the player has before and after.
  void SetUp(const ItemRow& item, int64_t quantity1, int64_t quantity2);
  void SetUp(const SkinRow& skin, int64_t quantity1, int64_t quantity2);

private:
  void Show(bool isSkin, const base::Text& name, int64_t quantity1, int64_t quantity2);
};

}
