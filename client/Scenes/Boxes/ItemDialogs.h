#pragma once

// The dialog bodies of the item box.

#include "client/Common/Icons/ItemIcon.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/SkinIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/RewardInfo.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// An item or a skin: what it is, and how many the player has.
class ItemBoxCheckContent : public DialogContent {
public:
  engine::Handle<ItemIcon> itemIcon;
  engine::Handle<SkinIcon> skinIcon;
  engine::Handle<engine::Label> name, detail, quantityText;
  FIELDS(itemIcon, skinIcon, name, detail, quantityText)

  virtual void SetItemInfo(const ItemRow& item);
  virtual void SetSkinInfo(const SkinRow& skin);
  virtual int64_t GetRequestCount() const { return 1; }

private:
  void Show(bool isSkin, const base::Text& title, const base::Text& description, int64_t quantity);
};

// A chest, and how many of them to open.
class OpenBoxesConfirmContent : public ItemBoxCheckContent {
public:
  static constexpr int32_t MaxCount = 99;

  engine::Handle<engine::Label> selectItemText, afterItemAmountText;
  BASE(ItemBoxCheckContent)
  FIELDS(selectItemText, afterItemAmountText)

  void AddItem() { SetCount(count_ + 1); }
  void ReduceItem() { SetCount(count_ - 1); }
  void MaxRequest() { SetCount(MaxCount); }
  OPERATIONS(AddItem, ReduceItem, MaxRequest)

  void SetItemInfo(const ItemRow& item) override;
  int64_t GetRequestCount() const override { return count_; }

private:
  // Keeps it between 1 and what can be opened at once.
  void SetCount(int64_t count);
  void UpdateTexts();

  int64_t count_ = 1, amountCount_ = 1;
};

// The price of raising the possession limit. There is no limit yet, so the texts stay as the template has
// them.
class UpperLimitUpDialog : public DialogContent {
public:
  engine::Handle<engine::Label> beforeMaximumText, afterMaximumText, beforeStoneText, afterStoneText;
  FIELDS(beforeMaximumText, afterMaximumText, beforeStoneText, afterStoneText)

  void SetText() {}
};

// One chest without a choice of count. No flow opens it yet.
class TreasureChestDialog : public DialogContent {
public:
  engine::Handle<ItemIcon> itemIcon;
  engine::Handle<engine::Label> name, detail, quantityText;
  FIELDS(itemIcon, name, detail, quantityText)

  void SetItem(const ItemRow& item);
};

// One reward, with the mark for one that was sold. No flow opens it yet.
class GetItemDialog : public DialogContent {
public:
  engine::Handle<MultiIcon> rewardIcon;
  engine::Handle<engine::Label> saleText;
  FIELDS(rewardIcon, saleText)

  void SetUp(const VORN::RewardInfo& info, const base::Text& imageId);
};

}
