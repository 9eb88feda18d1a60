#include "client/Scenes/Boxes/ItemDialogs.h"

#include "base/Format.h"
#include "client/Api/Boxes/ItemBoxApi.h"

namespace Vorn {

void ItemBoxCheckContent::SetItemInfo(const ItemRow& item) {
  Show(false, item.name, item.description, ItemBoxApi::CachedItemQuantity(item.id));
  itemIcon->Setup(&item, false, "");
}

void ItemBoxCheckContent::SetSkinInfo(const SkinRow& skin) {
  auto record = ItemBoxApi::CachedSkin(skin.id);
  Show(true, skin.name, skin.description, record ? record->Quantity : 0);
  skinIcon->SetDatum(&skin, "", false);
}

void ItemBoxCheckContent::Show(bool isSkin, const base::Text& title, const base::Text& description,
                               int64_t quantity) {
  itemIcon->Owner().SetActive(!isSkin);
  skinIcon->Owner().SetActive(isSkin);
  name->SetText(title);
  detail->SetText(description);
  quantityText->SetText(base::Format("{0:N0}", quantity));
}

void OpenBoxesConfirmContent::SetItemInfo(const ItemRow& item) {
  ItemBoxCheckContent::SetItemInfo(item);
  amountCount_ = ItemBoxApi::CachedItemQuantity(item.id);
  UpdateTexts();
}

void OpenBoxesConfirmContent::SetCount(int64_t count) {
  count_ = std::max<int64_t>(1, std::min<int64_t>({count, amountCount_, MaxCount}));
  UpdateTexts();
}

void OpenBoxesConfirmContent::UpdateTexts() {
  selectItemText->SetText(std::to_string(count_));
  afterItemAmountText->SetText(std::to_string(amountCount_ - count_));
}

void TreasureChestDialog::SetItem(const ItemRow& item) {
  name->SetText(item.name);
  detail->SetText(item.description);
  quantityText->SetText(std::to_string(ItemBoxApi::CachedItemQuantity(item.id)));
  itemIcon->SetImage(item.imageId);
}

void GetItemDialog::SetUp(const VORN::RewardInfo& info, const base::Text&) {
  rewardIcon->SetDatum(base::EnumName(info.ContentType), info.ContentId);
  rewardIcon->SetQuantity(info.ContentQuantity);
  saleText->Owner().SetActive(info.IsSold);
}

}
