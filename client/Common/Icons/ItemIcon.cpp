/*
 * Fills an item icon and decides what a tap does. The Setup overloads end in SetClick, which
 * stores the tooltip flag and wraps the callback. OnClick then opens the tooltip or runs the
 * wrapper, which reads keepMaster at the time of the tap.
 */
#include "client/Common/Icons/ItemIcon.h"

#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

void ItemIcon::OnClick() {
  // SetClick always stores a wrapper, so callback_ is empty only before any setup or after
  // EnableTooltip.
  if ((isEnableTooltip_ || !callback_) && keepMaster) {
    engine::Vec3 place = Owner().Position();
    return ToolTipCanvasManager::Open(keepMaster->name, keepMaster->description, place.x, place.y);
  }
  // A copy, since the callback may set the icon up anew.
  if (auto callback = callback_) callback();
}

void ItemIcon::SetClick(bool isEnableTooltip, const base::Text& quantityText, ItemCallback callback) {
  SetQuantity(quantityText);
  isEnableTooltip_ = isEnableTooltip;
  callback_ = [this, callback = std::move(callback)] {
    if (callback) callback(keepMaster);
  };
}

void ItemIcon::Setup(const ItemRow* row, bool isEnableTooltip, const base::Text& quantityText,
                     ItemCallback callback) {
  // A null row leaves the icon as it was, click included.
  if (!row) return base::Log::Warn("Master is null");
  keepMaster = row;
  SetImage(row->imageId);
  SetClick(isEnableTooltip, quantityText, std::move(callback));
  SetFrame(row->rarity);
  SetRarity(row->rarity);
}

void ItemIcon::Setup(const SkinRow* row, bool isEnableTooltip, const base::Text& quantityText,
                     SkinCallback callback) {
  // The skin's row travels inside the lambda, because keepMaster can hold only an item. The item
  // argument is ignored.
  SetClick(isEnableTooltip, quantityText, [row, callback = std::move(callback)](const ItemRow*) {
    if (callback) callback(row);
  });
}

void ItemIcon::Setup(const base::Text& type, int64_t id, bool isEnableTooltip, const base::Text& quantityText,
                     ItemCallback callback) {
  if (type == "Item")
    return Setup(MasterDataCollection::FindItem(id), isEnableTooltip, quantityText, std::move(callback));
  SetTypeImage(type);
  SetClick(isEnableTooltip, quantityText, std::move(callback));
}

void ItemIcon::SetupCopy(const ItemRow& row, int32_t rarity) {
  // keepMaster will point into this copy, so the icon must own it for as long as it is shown. The
  // caller's row keeps its own rarity.
  copy_ = std::make_unique<ItemRow>(row);
  copy_->rarity = rarity;
  Setup(copy_.get(), false, "");
}

void ItemIcon::SetImage(const std::string& imageId) { SetImage(ResourcesLoader::LoadItemIcon(imageId)); }

void ItemIcon::SetTypeImage(const base::Text& type) {
  SetImage(type == "Gem"        ? gemImage
           : type == "GachaGem" ? gachaGemImage
           : type == "Coin"     ? coinImage
                                : nullptr);
}

void ItemIcon::SetRarity(int32_t rarity) {
  if (rarityImageGroup) rarityImageGroup->SetRarity(rarity);
}

void ChoiceItemIcon::OnClickSubButton() {
  // Passes null if no item was ever set up.
  if (auto callback = onClickSubButtonEvent_) callback(keepMaster);
}

}
