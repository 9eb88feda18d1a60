/*
 * Declares an icon that combines a card's picture with frame, rarity, texts and an organization
 * mark. SetAttribute decides which parts are seen, the other setters fill them, and SetInfo
 * supplies what a tap reports.
 */
#pragma once

#include <functional>

#include "client/Api/Cards/CardType.h"
#include "client/Common/Icons/FrameImage.h"
#include "client/Common/Icons/IconBase.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A card's picture in a frame, with the parts that its attribute names.
class CardIcon : public IconBase {
public:
  using Callback = std::function<void(int64_t id, CardType type)>;

  engine::Handle<FrameImage> frameImage;
  engine::Handle<RarityImageGroup> rarityImageGroup;
  // SetAttribute switches only optionText of these three; the level and awake texts are left to
  // other code.
  engine::Handle<engine::Label> levelText, awakeText, optionText;
  engine::Handle<engine::Object> organizationObj;
  BASE(IconBase)
  FIELDS(frameImage, rarityImageGroup, levelText, awakeText, optionText, organizationObj)

  void TapDialog();
  OPERATIONS(TapDialog)

  void SetAttribute(IconAttribute attribute) override;
  void SetCardImage(const std::string& id);
  void SetRarity(int32_t rarity) { rarityImageGroup->SetRarity(rarity); }
  void SetFarme(FrameKind kind) { frameImage->SetEnable(kind); }
  void SetOptionText(const base::Text& text) { optionText->SetText(text); }
  void SetInfo(int64_t id, Callback callback, CardType type);
  // Replaces the whole attribute, so options set earlier beyond these two are lost.
  // SetHideOrganizationObj does the same with the card alone.
  void SetOrganizationObj() { SetAttribute(IconAttribute::Card | IconAttribute::Organization); }
  void SetHideOrganizationObj() { SetAttribute(IconAttribute::Card); }

  bool IsOrganization() const { return IsAttribute(IconAttribute::Organization); }
  int64_t GetID() const { return characterId_; }

private:
  int64_t characterId_ = 0;
  // May be empty, in which case a tap does nothing.
  Callback callback_;
  CardType keepType_ = {};
};

}
