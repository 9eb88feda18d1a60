#pragma once

#include <map>
#include <vector>

#include "engine/Ui/Image.h"

namespace Vorn {

ENUM(FrameKind, Base = 1, Rarity1 = 16, Rarity2 = 32, Rarity3 = 64, Rarity4 = 128, Rarity5 = 256)

// The frame of an icon, chosen from a list with one sprite for each FrameKind.
class FrameImage : public engine::Component {
public:
  using Sprite = std::shared_ptr<engine::Sprite>;

  engine::Handle<engine::Image> frameImage;
  Sprite defaultSprite;
  std::vector<Sprite> frameSprites;
  FrameKind kind = FrameKind::Base;
  FIELDS(frameImage, defaultSprite, frameSprites, kind)

  void SetEnable(FrameKind frameKind);
  // An index outside the list shows the default.
  void SetEnable(int32_t index);
  // Replace the list, by one of the same length, or one entry. Kinds keep the sprites that they began with.
  void SetFrame(std::vector<Sprite> sprites);
  void SetFrame(Sprite sprite, int32_t index);

  bool IsMatchCount() const { return frameSprites.size() == base::EnumEntries<FrameKind>.size(); }

  void OnCreated() override;

private:
  bool Has(int32_t index) const { return std::size_t(index) < frameSprites.size(); }

  std::map<FrameKind, Sprite> frameSpriteDictionary_;
};

}
