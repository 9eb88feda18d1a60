/*
 * Fills the gift question for an item or a skin. Both SetUp overloads go through Show, which
 * switches the two icons so that one is visible and writes the texts, and then fill the icon that
 * fits.
 */
#include "client/Common/ItemBox/GiftItemDialogContent.h"

#include "client/Ui/Instantiate.h"

namespace Vorn {

GiftItemDialogContent& GiftItemDialogContent::Create() {
  return Instantiate<GiftItemDialogContent>("boxes/Gift");
}

void GiftItemDialogContent::SetUp(const ItemRow& item, int64_t quantity1, int64_t quantity2) {
  Show(false, item.name, quantity1, quantity2);
  itemIcon->Setup(&item, false, "");
}

void GiftItemDialogContent::SetUp(const SkinRow& skin, int64_t quantity1, int64_t quantity2) {
  Show(true, skin.name, quantity1, quantity2);
  // No callback is given, so a click on the icon does nothing.
  skinIcon->SetDatum(&skin, "", false);
}

void GiftItemDialogContent::Show(bool isSkin, const base::Text& name, int64_t quantity1, int64_t quantity2) {
  itemIcon->Owner().SetActive(!isSkin);
  skinIcon->Owner().SetActive(isSkin);
  description->SetText(name + "\nをギフトしますか？");
  quantity1Text->SetText(std::to_string(quantity1));
  quantity2Text->SetText(std::to_string(quantity2));
}

}
