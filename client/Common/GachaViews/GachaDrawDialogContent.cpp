/*
 * Fills the confirmation of a draw with the resource's amounts before and after it. The exchange
 * variant lets the base fill the first line with the gems and then adds a second line for what
 * they turn into.
 */
#include "client/Common/GachaViews/GachaDrawDialogContent.h"

#include "base/Format.h"
#include "client/Ui/Legal/LawDialog.h"

namespace Vorn {

void GachaDrawDialogContent::SetDatum(const GachaDrawDialogDatum& beforeDatum,
                                      const GachaDrawDialogDatum& afterDatum, const base::Text& resourceName,
                                      const base::Text& text, const base::Text& gachaLimit) {
  _text->SetText(text);
  // Either side being gems is enough to show the legal note and the gacha's period.
  bool spendsGems = beforeDatum.Type == "Gem" || afterDatum.Type == "Gem";
  lawObject->SetActive(spendsGems);
  // The limit is empty for a gacha without an end.
  if (spendsGems) termText->SetText(gachaLimit.empty() ? "" : "ガチャ開催期間：" + gachaLimit);
  _resourceIcon->SetDatum(beforeDatum.Type, beforeDatum.Id);
  _itemName->SetText(resourceName);
  _beforeCount->SetText(base::ToText(beforeDatum.Count, "N0"));
  _afterCount->SetText(base::ToText(afterDatum.Count, "N0"));
  // A layout without this label has no split between enough and not enough, so the rest is
  // skipped.
  if (!_notEnoughCount) return;
  // The sign of the after count decides: owning 300 at a cost of 500 gives -200, which hides the
  // group and shows 300 alone. Exactly 0 still counts as enough.
  _enoughGroup->SetActive(afterDatum.Count >= 0);
  _notEnoughCount->Owner().SetActive(afterDatum.Count < 0);
  _notEnoughCount->SetText(base::ToText(beforeDatum.Count, "N0"));
}

void GachaExchangeDrawDialogContent::SetDatum(const GachaDrawDialogDatum& beforeGemDatum,
                                              const GachaDrawDialogDatum& afterGemDatum,
                                              const base::Text& beforeExchangeName, const base::Text& text,
                                              const GachaDrawDialogDatum& beforeGachaGemDatum,
                                              const GachaDrawDialogDatum& afterGachaGemDatum,
                                              const base::Text& exchangedName, const base::Text& limit) {
  // The gems go to the base as its resource, so its check for the legal note looks at them and not
  // at the second line.
  GachaDrawDialogContent::SetDatum(beforeGemDatum, afterGemDatum, beforeExchangeName, text, limit);
  exchangedIcon->SetDatum(beforeGachaGemDatum.Type, beforeGachaGemDatum.Id);
  exchangedItemName->SetText(exchangedName);
  exchangedBeforeCount->SetText(base::ToText(beforeGachaGemDatum.Count, "N0"));
  exchangedAfterCount->SetText(base::ToText(afterGachaGemDatum.Count, "N0"));
}

void GachaExchangeDrawDialogContent::ClickButton() {
  LawDialog::CreateSpecifiedCommercialTransactionDialog();
}

}
