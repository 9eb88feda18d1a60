/*
 * Shows one lineup in a recycling list, with two sets of controller, pool and template between
 * which isDia_ chooses. Setup for a lineup sorts its rows and shows them all; the filter button
 * may then call back with a selection that replaces them. The list asks for a row when an index
 * comes into view and hands it back to the pool when it leaves.
 */
#include "client/Common/Buying/ShopLineupItemScroll.h"

#include <algorithm>

#include "base/StableSort.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Buying/SkinFilter.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Legal/LawDialog.h"

namespace Vorn {

void ShopLineupItemScroll::OnClickFundSettlementLaw() { LawDialog::CreateFundSettlement(); }

void ShopLineupItemScroll::OnClickSpecifiedCommercialCodeTransactionLaw() {
  LawDialog::CreateSpecifiedCommercialTransactionDialog();
}

void ShopLineupItemScroll::BecameVisibleEvent(ListItemCornerstone* cornerstone, int32_t index) {
  if (!cornerstone) return;
  auto* row = Pool().GetObject<ShopLineupItemBase>();
  if (!row) row = &Instantiate<ShopLineupItemBase>(isDia_ ? lineupItemM : lineupItemS);
  row->Owner().SetActive(true);
  row->Setup(data_.at(size_t(index)));
  // The handler reads onClickEvent_ only at the click, so a later SetClickEvent also reaches rows
  // already on show.
  row->SetClickEvent([this](auto& clicked) { OnClick(clicked); });
  cornerstone->AddItem(row);
}

void ShopLineupItemScroll::BecameInvisibleEvent(ListItemCornerstone* cornerstone, int32_t) {
  if (cornerstone) Pool().AddObject(cornerstone->GetItem<ShopLineupItemBase>());
}

void ShopLineupItemScroll::Setup(const ShopDatum& data) {
  // The old rows go back to the pool of their own kind.
  listItemControllerS->ClearChild();
  listItemControllerM->ClearChild();
  // Changes only after both lists are cleared, because Pool() reads isDia_ and rows returned later
  // would land in the wrong pool.
  isDia_ = ShopUtility::GetSubCategory(data.Name) == ShopSubCategory::Dia;
  auto rows = data.Items;
  // Negation puts the highest order first and equal orders keep their sequence: 3, 7, 3 becomes 7,
  // 3, 3.
  base::StableSortBy(rows, [](auto& row) { return -int64_t(row.Order); });
  Setup(rows);
  if (filterButton) filterButton->Setup(rows, Bound(*this, [this](auto& shown) { Setup(shown); }));
}

void ShopLineupItemScroll::Setup(std::vector<ShopLineupItemDatum> rows) {
  data_ = std::move(rows);
  noMatchText->SetActive(data_.empty());
  lineupItemSContent->SetActive(!isDia_);
  lineupItemMContent->SetActive(isDia_);
  (isDia_ ? listItemControllerM : listItemControllerS)->Setup(int32_t(data_.size()), *this);
  gameObjectPoolS->Clear();
  gameObjectPoolM->Clear();
  line->SetActive(isDia_);
  button->SetActive(isDia_);
  buttonFund->SetActive(false);
  scrollRect->SetHeight(1);
}

}
