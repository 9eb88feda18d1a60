#pragma once

#include <functional>

#include "client/Common/Icons/FrameImage.h"
#include "client/Common/Icons/QuantityIcon.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "core/Master/Cards.h"
#include "core/Master/Items.h"

namespace Vorn {

using ItemRow = ItemObzekt::Obzekt;
using SkinRow = SkinObzekt::Obzekt;
using ItemCallback = std::function<void(const ItemRow*)>;
using SkinCallback = std::function<void(const SkinRow*)>;

// An item on the tile of its rarity (parts/item-icon). A tap opens its tooltip, or calls back.
class ItemIcon : public QuantityIcon {
public:
  engine::Handle<FrameImage> frameImage;
  // May be missing.
  engine::Handle<RarityImageGroup> rarityImageGroup;
  std::shared_ptr<engine::Sprite> gachaGemImage, gemImage, coinImage;
  BASE(QuantityIcon)
  FIELDS(frameImage, rarityImageGroup, gachaGemImage, gemImage, coinImage)

  virtual void OnClick();
  OPERATIONS(OnClick)

  void Setup(const ItemRow* row, bool isEnableTooltip, const base::Text& quantityText,
             ItemCallback callback = nullptr);
  // Sets no picture.
  void Setup(const SkinRow* row, bool isEnableTooltip, const base::Text& quantityText, SkinCallback callback);
  // "Item", or a type of SetTypeImage.
  void Setup(const base::Text& type, int64_t id, bool isEnableTooltip, const base::Text& quantityText,
             ItemCallback callback = nullptr);
  // Keeps a copy of the row, with another rarity.
  void SetupCopy(const ItemRow& row, int32_t rarity);
  using IconBase::SetImage;
  void SetImage(const std::string& imageId);
  // "Gem", "GachaGem" or "Coin"; anything else clears the picture.
  void SetTypeImage(const base::Text& type);
  void SetFrame(int32_t rarity) { frameImage->SetEnable(rarity); }
  void SetRarity(int32_t rarity);
  void EnableTooltip() { callback_ = nullptr, isEnableTooltip_ = true; }

  FrameImage& GetFrameImage() const { return *frameImage; }

protected:
  const ItemRow* keepMaster = nullptr;

private:
  void SetClick(bool isEnableTooltip, const base::Text& quantityText, ItemCallback callback);

  std::unique_ptr<ItemRow> copy_;
  bool isEnableTooltip_ = false;
  std::function<void()> callback_;
};

// An item icon with a second button, such as the minus of a material (parts/choice-item-icon).
class ChoiceItemIcon : public ItemIcon {
public:
  engine::Handle<engine::Object> subButton;
  BASE(ItemIcon)
  FIELDS(subButton)

  void OnClickSubButton();
  OPERATIONS(OnClickSubButton)

  void ActiveSubButton() { subButton->SetActive(true); }
  void InactiveSubButton() { subButton->SetActive(false); }
  void SetClickSubButtonEvent(ItemCallback callback) { onClickSubButtonEvent_ = std::move(callback); }

  int64_t Id() const { return keepMaster ? keepMaster->id : 0; }
  int32_t Rarity() const { return keepMaster ? keepMaster->rarity : 1; }

private:
  ItemCallback onClickSubButtonEvent_;
};

}
