#pragma once

#include "client/Api/Cards/CharacterCardSkinDatum.h"
#include "client/Common/Icons/ItemIcon.h"

namespace Vorn {

// A skin, with the face of the character who can wear it (parts/skin-icon).
class SkinIcon : public QuantityIcon {
public:
  using InfoCallback = std::function<void(const VORN::SkinInfo&)>;

  engine::Handle<engine::Object> lockImage, charaIconObject, notOwnedImage;
  engine::Handle<engine::Image> charaIconImage;
  BASE(QuantityIcon)
  FIELDS(lockImage, charaIconObject, notOwnedImage, charaIconImage)

  virtual void OnClick();
  OPERATIONS(OnClick)

  void SetDatum(const VORN::SkinInfo& info, const base::Text& subText, InfoCallback callback = nullptr);
  void SetDatum(const SkinRow* row, const base::Text& subText, bool isLock, SkinCallback callback = nullptr);
  void SetSubtext(const base::Text& text) { SetQuantity(text); }
  // Has no effect: the callback comes with SetDatum.
  void SetClickEvent(const InfoCallback&) {}

  const VORN::SkinInfo& Info() const { return info_; }

private:
  VORN::SkinInfo info_;
  std::function<void()> action_;
};

// A skin icon beside its name, and its price while it isn't owned.
class InfoSkinIcon : public SkinIcon {
public:
  engine::Handle<engine::Label> ownedText, notOwnedText;
  BASE(SkinIcon)
  FIELDS(ownedText, notOwnedText)

  void SetInfo(const CharacterCardSkinDatum& datum);
};

// A skin icon that can be marked as the chosen one.
class ChoiceSkinIcon : public SkinIcon {
public:
  engine::Handle<engine::Object> choiceImage;
  BASE(SkinIcon)
  FIELDS(choiceImage)

  void SetSkinDatum(CharacterCardSkinDatum datum) { skinDatum_ = std::move(datum); }
  void SetChoice(bool isChoice) { choiceImage->SetActive(isChoice); }

  const CharacterCardSkinDatum& SkinDatum() const { return skinDatum_; }
  bool IsChoice() const { return choiceImage->ActiveSelf(); }

private:
  CharacterCardSkinDatum skinDatum_;
};

}
