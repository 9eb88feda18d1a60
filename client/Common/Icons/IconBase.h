#pragma once

#include "engine/Core/Object.h"
#include "engine/Ui/Image.h"

namespace Vorn {

// Which parts of an icon are shown.
ENUM(IconAttribute, Image = 1, ProfileIcon = 1, Frame = 2, Rarity = 4, Default = 7, Level = 16, Awake = 32,
     Organization = 64, Amount = 256, Item = 263, OptionText = 4096, Card = 4151, All = 4407)
ENUM_FLAGS(IconAttribute)

// What all icons share: a picture, which may still be on its way.
class IconBase : public engine::Component {
public:
  engine::Handle<engine::Image> image;
  engine::Handle<engine::Object> loadingImage;
  FIELDS(image, loadingImage)

  virtual void SetAttribute(IconAttribute attribute) {
    attribute_ = attribute;
    if (image) image->Owner().SetActive(IsAttribute(IconAttribute::Image));
  }
  bool IsAttribute(IconAttribute flag) const { return int(attribute_) & int(flag); }
  // None clears the picture.
  void SetImage(std::shared_ptr<engine::Sprite> sprite) {
    if (!image) return;
    image->SetEnabled(sprite != nullptr);
    image->SetSprite(std::move(sprite));
  }
  void OpenLoading() { ShowLoading(true); }
  void CloseLoading() { ShowLoading(false); }

private:
  void ShowLoading(bool isShown) {
    if (loadingImage) loadingImage->SetActive(isShown);
  }

  IconAttribute attribute_ = IconAttribute::All;
};

}
