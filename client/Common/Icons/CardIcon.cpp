/*
 * Switches a card icon's parts on and off by attribute, loads its picture and reports taps with
 * the stored id and type.
 */
#include "client/Common/Icons/CardIcon.h"

#include "client/Loader/ResourcesLoader.h"

namespace Vorn {

void CardIcon::TapDialog() {
  // Calls a copy, so the callback may itself call SetInfo without destroying the function that is
  // running.
  if (auto callback = callback_) callback(characterId_, keepType_);
}

void CardIcon::SetAttribute(IconAttribute attribute) {
  // The base takes the new attribute first, since the questions below are about it.
  IconBase::SetAttribute(attribute);
  frameImage->Owner().SetActive(IsAttribute(IconAttribute::Frame));
  rarityImageGroup->Owner().SetActive(IsAttribute(IconAttribute::Rarity));
  optionText->Owner().SetActive(IsAttribute(IconAttribute::OptionText));
  organizationObj->SetActive(IsOrganization());
}

void CardIcon::SetCardImage(const std::string& id) {
  OpenLoading();
  SetImage(ResourcesLoader::LoadCardIcon(id));
  CloseLoading();
}

void CardIcon::SetInfo(int64_t id, Callback callback, CardType type) {
  characterId_ = id;
  callback_ = std::move(callback);
  keepType_ = type;
}

}
